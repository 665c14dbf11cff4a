import type { PlainMessageId } from '@/base/texts/translate';
import { botTypeName } from './kinds';

const earnProducts: Partial<Record<string, PlainMessageId>> = {
  flexible_deposit: 'bot_kind_deposit',
  staking: 'bot_kind_staking',
  dual: 'bot_kind_dual',
  dual_trial: 'bot_kind_dual',
  dual_managed: 'bot_kind_dual_managed',
  // The balance is the collateral minus the debt, so "Loan" would be misleading.
  structured_lend: 'wallet_collateral_less_debt',
};

/** Name of a bot or earn product, by its type in the balances. */
export const holdingName = (type: unknown): PlainMessageId => earnProducts[String(type)] ?? botTypeName(type);
