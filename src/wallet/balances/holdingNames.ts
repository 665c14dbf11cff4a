import type { PlainMessageId } from '@/base/texts/translate';
import { botKindName } from '@/bot/kinds/kinds';

const earnProducts: Partial<Record<string, PlainMessageId>> = {
  flexible_deposit: 'bot_kind_deposit',
  staking: 'bot_kind_staking',
  dual: 'bot_kind_dual',
  dual_trial: 'bot_kind_dual',
  // Balances count what was pledged for a loan, less what is owed: "Loan" would read as a debt.
  structured_lend: 'wallet_collateral_less_debt',
};

/** What a bot or an earn product is called that holds coins, by the name that the servers give it. */
export const holdingName = (type: unknown): PlainMessageId => earnProducts[String(type)] ?? botKindName(type);
