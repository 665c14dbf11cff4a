import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { isUserFirstActivity as hasFirstInvestmentBoost } from '@/earn/dual/products/annualized';
import { refreshDual } from '@/earn/dual/refreshDual';
import { DualCoinType, type DualInvestTag, type DualYield, type DualProduct } from '@/earn/dual/terms';
import type { TrialMoney } from '@/earn/dual/trial/trialRequests';
import { earnLockKey } from '@/earn/money/changeEarn';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { findInvestment, hasInvested } from './findInvestment';
import { DualOrderRedeemState, hasFailed, readOrder } from './orderTerms';
import { confirmChangedAnnualized, isDualYield } from './requote';
import { sentAmounts } from './sentAmounts';

// A dual investment invests one coin of a pair. At its end, the user gets that coin back with interest, or the other coin if the
// market price has reached the strike price.

export interface DualChoice {
  product: DualProduct;
  investTag: DualInvestTag;
  amount: string;
  /** Set if the user invests this instead of their own money. */
  trialMoney?: TrialMoney;
  /**
   * The product was proposed by the app, and not selected by the user. As proposals follow the market, a retry of the same
   * investment can have another product.
   */
  isProposed?: boolean;
}

/** Version of the order format that this client can read. */
export const server_ver = '2022093000';

/** Fields that claim the higher rate for a user's first investment. Empty for products without it. */
const firstInvestmentFieldsOf = ({ extra }: DualProduct): Fields => {
  if (!hasFirstInvestmentBoost(extra)) return {};
  // The server expects `escape_history` only with trial money: see `investTrialMoney`.
  const { escape_history: _, ...fields } = extra ?? {};
  return fields;
};

/**
 * Body of the request for the user's own money. It contains the original profit ratio: the server adds the boost itself. `latestYield`
 * replaces the displayed one if the server has rejected that as outdated.
 */
export const requestOf = ({ product, investTag, amount }: DualChoice, latestYield?: DualYield): Fields => {
  const { base, product_id, dual_type, origin_profit_cos_ratio } = product;
  return {
    base,
    product_id,
    invest_tag: investTag,
    [dual_type === DualCoinType.base ? 'base_amount' : 'currency_amount']: amount,
    base_profit: latestYield?.base_profit ?? product.base_profit,
    ...firstInvestmentFieldsOf(product),
    profit_cos_ratio: latestYield?.profit_cos_ratio ?? origin_profit_cos_ratio,
    server_ver,
  };
};

const investTrialMoney = (
  { activity_id, activity_name, invest_amount }: TrialMoney,
  product: DualProduct,
  latestYield: DualYield | undefined,
  requestId: string,
) =>
  DCMV2.investActivity(
    {
      activity_id,
      activity_name,
      invest_amount,
      product_id: product.product_id,
      base_profit: latestYield?.base_profit ?? product.base_profit,
      profit_cos_ratio: latestYield?.profit_cos_ratio ?? product.origin_profit_cos_ratio,
      // A flag of the server that the app doesn't use itself, but has to send back.
      escape_history: Boolean(product.extra?.escape_history),
      is_virtual_pro: true,
    },
    requestId,
  );

const send = (choice: DualChoice, latestYield: DualYield | undefined, requestId: string) =>
  choice.trialMoney
    ? investTrialMoney(choice.trialMoney, choice.product, latestYield, requestId)
    : DCMV2.invest(requestOf(choice, latestYield), requestId);

/** Finds the order that a request has created, if its response was lost. */
const findOrder = (
  { product: { product_id, base, currency, dual_type }, trialMoney, amount, isProposed }: DualChoice,
  sentRequest: SentRequest,
) => {
  const ended = trialMoney
    ? DCMV2.queryActivityRecordsHistory(20)
    : DCMV2.queryInvestRecordsV2History({ limit: 20 });
  return findInvestment({
    hasAmount: (order) => {
      // The user can't choose the amount of trial money.
      if (trialMoney) return true;
      // An order with the id of the request certainly belongs to it.
      if (order.client_order_id === sentRequest.id) return true;
      return hasInvested(order, amount);
    },
    running: DCMV2.queryInvestRecordsV2({ limit: 20 }).pipe(map(({ records }) => records)),
    ended: ended.pipe(map(({ records }) => records)),
    pick: (records) =>
      findCreatedRecord(
        records,
        sentRequest,
        { id: 'client_dual_id', requestId: 'client_order_id', time: 'create_time' },
        isProposed ? { base, currency, dual_type } : { product_id },
      ),
    isReversed: (order) => hasFailed(order) || order.redeem_state === DualOrderRedeemState.REDEEMED,
  });
};

/**
 * Key that identifies a repeated investment. Rates are left out, as they change all the time. Forms also call this while they
 * have no valid amount.
 */
export const dualDedupeKeyOf = ({
  product,
  investTag,
  amount,
  trialMoney,
  isProposed,
}: Omit<DualChoice, 'amount'> & { amount: string | undefined }) => {
  const { product_id, base, currency, dual_type } = product;
  return [
    isProposed ? { base, currency, dual_type } : product_id,
    investTag,
    amount,
    trialMoney?.activity_id,
  ];
};

/** Invests in a product. If its rate has changed meanwhile, the user is asked first. */
export const investDual = (
  displayedChoice: DualChoice,
  handleOutcome: (outcome: ChangeOutcome) => void,
  lockKey = earnLockKey(displayedChoice.product.product_id),
): Promise<ChangeOutcome> =>
  change({
    lockKey,
    kind: 'earn.investDual',
    choice: displayedChoice,
    precondition: noPrecondition('the request contains the confirmed rate'),
    dedupeBy: dualDedupeKeyOf,
    steps: async (choice, tools) => {
      const created = await tools.send<unknown>(
        // `answer`: the current yield, after the server has rejected the displayed one as outdated.
        (requestId, answer) => send(choice, isDualYield(answer) ? answer : undefined, requestId),
        (sentRequest) => findOrder(choice, sentRequest),
        { answerTo: confirmChangedAnnualized(choice.product), createsRecord: true },
      );
      // An order can be recorded, and then be cancelled without a fill. Only the user's own money returns to the balance.
      if (isRecord(created) && hasFailed(readOrder(created)))
        throw { message: $st(choice.trialMoney ? 'dual_order_cancelled' : 'dual_cancelled') };
      const id = toOptionalText(toRecordOrEmpty(created).client_dual_id);
      // Shown until the order is filled: its record doesn't contain the full amount before.
      if (id) sentAmounts.set(id, choice.amount);
    },
    onOutcome: (outcome) => {
      refreshDual();
      handleOutcome(outcome);
    },
  });
