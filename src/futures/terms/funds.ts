import { stringEnum } from '@/network/stringEnum';

// Enums of the futures account, and of trial funds, which the exchange lends to new futures users.

/** State of the futures account. Orders are accepted only in the first two: the others count as a liquidation. */
export const TraderAccountRiskState = stringEnum('TRADING', 'HOLDING', 'MERGING', 'LIQUIDATING', 'TAKEOVER');
export type TraderAccountRiskState = keyof typeof TraderAccountRiskState;

/** Currently unused: the state of an application is a `TrialFundApplicationStatus`. */
export const TrialFundApplyStatus = stringEnum('APPLYING', 'REJECTED');
export type TrialFundApplyStatus = keyof typeof TrialFundApplyStatus;
/** Whether the user can apply for a trial fund, or the state of the application. */
export const TrialFundApplicationStatus = stringEnum('REJECTED', 'APPLICABLE', 'APPLYING', 'PAID');
export type TrialFundApplicationStatus = keyof typeof TrialFundApplicationStatus;
/** Uses of trial money. SETTLEMENT pays for losses, SETTLEFEE for funding fees. The server spells them like this. */
export const TrialEventType = {
  DISTRIBUTION: 'trial_distribution',
  TRADEFEE_DISCOUNT: 'trial_tradefee_discount',
  SETTLEMENT_DISCOUNT: 'trial_settlefeement_discount',
  SETTLEFEE_DISCOUNT: 'trial_settlefee_discount',
} as const;
export type TrialEventType = (typeof TrialEventType)[keyof typeof TrialEventType];

/** Whether a user has access to a restricted feature. */
export const EWhiteListState = stringEnum('REJECTED', 'APPROVED', 'APPLYING');
export type EWhiteListState = keyof typeof EWhiteListState;

/** Coin in which the values of a multi-asset margin account are stated. */
export const MultiIntermediaryEquity = 'USDT';
