#pragma once

namespace GameModule {

class EntityBase;

// Battle coins that talents bring the side of their owner.
namespace TalentV3CurrencyService {

// They are seen to come from the source, or else from the owner.
void GrantCurrency(EntityBase& owner, int amount, EntityBase* source = nullptr);
// From the other side, as far as that has any.
void StealCurrency(EntityBase& owner, int amount);

}  // namespace TalentV3CurrencyService
}  // namespace GameModule
