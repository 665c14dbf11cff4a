import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { FSAIncome } from './incomes';

// Names of the incomes and costs of a futures-spot arbitrage (FSA), a bot that earns funding payments with a perpetual and holds the
// coin to balance its price.

interface IncomeKind {
  title: PlainMessageId;
  /** Explanation below the title. */
  detail?: PlainMessageId;
  /** Transfers and deductions aren't returns, so they show no percentage of the investment. */
  hasNoPercent?: boolean;
  /** Opens, changes or closes the position, so the amount is neither profit nor loss, and has no sign. */
  isPositionChange?: boolean;
  /** Text before the amount of a position change, such as "Sold" in "Sold 1.5 BTC". */
  amountLabel?: PlainMessageId;
}

const withoutPercent = (title: PlainMessageId): IncomeKind => ({ title, hasNoPercent: true });
const positionChange = (title: PlainMessageId, amountLabel?: PlainMessageId): IncomeKind => ({
  ...withoutPercent(title),
  isPositionChange: true,
  amountLabel,
});

/** By the server's `income_type`. */
export const incomeKinds: Partial<Record<string, IncomeKind>> = {
  funding_fee: { title: 'bot_income_funding' },
  funding_fee_expect: { title: 'bot_income_funding_expected' },
  // Marks a time without a funding payment.
  funding_fee_blank: { title: 'bot_income_funding' },
  open_position: positionChange('bot_income_open', 'transfer_in'),
  add_position: positionChange('bot_income_add', 'transfer_in'),
  reduce_position: {
    ...positionChange('bot_income_reduce', 'transfer_out'),
    detail: 'fsa_income_reduce_position_detail_desc',
  },
  // Without a label, as the record doesn't say whether the coins were sold or returned.
  close_position: positionChange('bot_income_close'),
  transfer_in_margin: withoutPercent('bot_income_margin_in'),
  transfer_out_margin: withoutPercent('bot_income_margin_out'),
  transfer_out_profit: withoutPercent('bot_income_profit_out'),
  reduce_leverage_reduce_position: withoutPercent('bot_income_leverage_reduce'),
  reduce_leverage_charge_margin: withoutPercent('bot_income_leverage_margin'),
  deduct_strategy_fee: withoutPercent('bot_income_strategy_fee'),
  deduct_insurance_fee: withoutPercent('bot_income_insurance_fee'),
  add_position_fee: { title: 'bot_income_trading_fee', detail: 'fsa_add_position_desc' },
  reduce_position_fee: { title: 'bot_income_trading_fee', detail: 'fsa_subtract_position_desc' },
  reduce_leverage_fee: { title: 'bot_income_trading_fee', detail: 'fas_auto_reduce_leverage_desc' },
  auto_settlement_realized_funding_fee: { title: 'bot_income_sold' },
  auto_settlement_realized_funding_fee_value: { title: 'bot_income_sold_for' },
};

export const transFSAIncomeDesc = (kind: string): string =>
  $st(incomeKinds[kind]?.title ?? 'bot_income_other');

export const transFSAIncomeDetailDesc = (kind: string): string => {
  const detail = incomeKinds[kind]?.detail;
  return detail ? $st(detail) : '';
};

/** Changes of the position and expected payments are neither profit nor loss, so they aren't coloured. */
export const isNeutral = ({ income_type }: Pick<FSAIncome, 'income_type'>): boolean =>
  income_type === 'funding_fee_expect' || incomeKinds[income_type]?.isPositionChange === true;
