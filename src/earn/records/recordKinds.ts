import type { PlainMessageId } from '@/base/texts/translate';
import { StakingModuleTag } from '@/earn/terms';
import type { StakingOpType } from './earnRecord';

/** Includes types that this version doesn't know. */
type Kind = StakingOpType | 'unknown';
type ByKind<Value> = Partial<Record<Kind, Value>>;

/** Titles of the entries in an earn product's history. Staking and fixed deposits replace some of them below. */
const texts: ByKind<PlainMessageId> = {
  issue_profit: 'fm_arbitrage_reward_card',
  // Expected profit that isn't due yet.
  next_profit: 'fm_arbitrage_next_interest',
  // Profit since the last payment, which isn't settled yet.
  promote_recur: 'fsa_settling',
  // Profit that the user can claim.
  unclaim_profit: 'fsa_claim_profit',
  stake: 'fixed_deposit_invest',
  'un-stake': 'fsa_order_redeem_capital',
  // Renewal for another term.
  'recur-stake': 'fm_staking_restake',
  // Redemption that isn't paid out yet.
  'under-redeem': 'fund_redeeming_text',
  // Profit that the user has claimed.
  claim_profit: 'fsa_claim_redeem_profit',
};
/** "Profit to collect", despite its id. */
const profitToCollect = 'fm_arbitrage_detail_profit_withdrawn';
const stakingTexts: ByKind<PlainMessageId> = {
  ...texts,
  unclaim_profit: profitToCollect,
  stake: 'fm_staking_dialog_title',
  'un-stake': 'redeem',
  claim_profit: 'dual_v2_take_profit',
};
const depositTexts: ByKind<PlainMessageId> = {
  ...texts,
  unclaim_profit: profitToCollect,
  'un-stake': 'redeem',
  claim_profit: 'fm_arbitrage_collect_interest',
};
const textsOf: Record<StakingModuleTag, typeof texts> = {
  [StakingModuleTag.staking]: stakingTexts,
  [StakingModuleTag.fsArbitrageV2]: texts,
  [StakingModuleTag.fmFlexible]: texts,
  [StakingModuleTag.fixedDeposit]: depositTexts,
};

/** Titles that differ for trial money, of which the user only receives the profit. */
const trialTexts: ByKind<PlainMessageId> = {
  stake: 'fsa_trial_fund_invest',
  'un-stake': 'fsa_trial_fund_redeem',
};

/** Title of a record. Undefined for unknown types. */
export const recordText = (
  tag: StakingModuleTag,
  opType: Kind,
  isTrialFund = false,
): PlainMessageId | undefined => (isTrialFund ? trialTexts[opType] : undefined) ?? textsOf[tag][opType];

const signs: ByKind<'+' | '-'> = {
  issue_profit: '+',
  next_profit: '+',
  stake: '+',
  'recur-stake': '+',
  'un-stake': '-',
  'under-redeem': '-',
  claim_profit: '-',
};

/**
 * Sign of a record, by its effect on the balance of the product. Amounts themselves are unsigned. Empty for profit that is being
 * settled or can be claimed, and for unknown types.
 */
export const getInterestPrefix = (opType: Kind): '+' | '-' | '' => signs[opType] ?? '';
