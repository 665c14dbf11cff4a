import type { Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { dualDedupeKeyOf, investDual } from '@/earn/dual/orders/investDual';
import { confirmChangedAnnualized, isDualYield } from '@/earn/dual/orders/requote';
import { refreshDual } from '@/earn/dual/refreshDual';
import { DualCoinType, DualInvestTag } from '@/earn/dual/terms';
import { earnLockKey } from '@/earn/money/changeEarn';
import { createDualBot, type DualBotChoice } from './createOrder';
import { findDualBot, hasBotFailed } from './findDualBot';
import { strategies } from './strategies';

// A dual investment invests one coin of a pair. At its end, the user gets that coin back with interest, or the other coin if the
// market price has reached the strike price. A dual bot repeats such investments.

type Strategy = Pick<DualBotChoice, 'kind' | 'product' | 'reinvests'>;

/**
 * Whether the choice is a single investment instead of a bot: it invests the base coin (`DualCoinType.base`) to sell it at the
 * strike price, and doesn't reinvest it if that price isn't reached.
 */
export const isSingleSale = ({ kind, product, reinvests }: Strategy): boolean =>
  product.dual_type === DualCoinType.base && !strategies[kind].isCycle && !reinvests;

const toSingleSale = ({ product, amount, isProposed }: DualBotChoice) => ({
  product,
  amount,
  isProposed,
  investTag: DualInvestTag.autoManualTakeProfit,
});

/** Key that identifies a repeated request. Rates are left out, as they change all the time. */
export const dualBotDedupeKeyOf = (botChoice: DualBotChoice): unknown => {
  if (isSingleSale(botChoice)) return dualDedupeKeyOf(toSingleSale(botChoice));
  const { product, inputs, ...otherFields } = botChoice;
  const { product_id, base, currency, dual_type } = product;
  // The app's proposals follow the market, so a retry can have another product of the same pair, and other inputs.
  if (botChoice.isProposed) return [{ base, currency, dual_type }, otherFields];
  return [[product_id, inputs], otherFields];
};

/** For bots and single sales of all products, as the proposed one can differ when the user repeats a request. */
export const dualBotLockKey = earnLockKey('dualBot');

/**
 * Creates the chosen bot or single sale. If the rate of its product has changed meanwhile, the user is asked first. For copied
 * bots, `isLeaderShareUnchanged` checks that the leader's profit share is still the one that the user has read.
 */
export const startDualBot = (
  displayedChoice: DualBotChoice,
  handleOutcome: (outcome: ChangeOutcome) => void,
  isLeaderShareUnchanged?: () => Observable<boolean>,
): Promise<ChangeOutcome> => {
  // A single sale isn't a copy of the bot, so the leader's profit share doesn't matter.
  if (isSingleSale(displayedChoice))
    return investDual(toSingleSale(displayedChoice), handleOutcome, dualBotLockKey);
  return change({
    lockKey: dualBotLockKey,
    kind: 'earn.startDualBot',
    choice: displayedChoice,
    precondition: noPrecondition('the request contains the confirmed rate'),
    dedupeBy: dualBotDedupeKeyOf,
    steps: async (choice, { check, send }) => {
      if (isLeaderShareUnchanged) await check(isLeaderShareUnchanged);
      const created = await send<unknown>(
        // `answer`: the current yield, after the server has rejected the displayed one as outdated.
        (requestId, answer) => createDualBot(choice, requestId, isDualYield(answer) ? answer : undefined),
        (sentRequest) => findDualBot(choice, sentRequest),
        { answerTo: confirmChangedAnnualized(displayedChoice.product), createsRecord: true },
      );
      // The server records a bot, but closes it if its first investment fails.
      if (hasBotFailed(created)) throw { message: $st('dual_cancelled') };
    },
    onOutcome: (outcome) => {
      refreshDual();
      handleOutcome(outcome);
    },
  });
};
