import { catchError, defer, map, type Observable, switchMap, throwError } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { NewBot } from '@/bot/create/NewBot';
import { startBot } from '@/bot/create/startBot';
import { isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { gridOf } from '@/bot/read/gridOf';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { toast } from '@/component/toast/toast';
import { coinName } from '@/market/pair/coinName';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { isLeaderShareUnchanged } from './agreedShare';
import { futuresGridsToCopy } from './copiedGrid';
import type { CopyStart } from './copiedRisk';
import { type CopyChoice, copyOrders } from './copyRequest';
import { copySummary } from './copySummary';
import { copyTradeInfo } from './copyTradeInfo';
import { isStillAsDisplayed } from './isStillAsDisplayed';
import { type CopyResult, findCopies, sendCopies } from './sendCopies';

// `startBot` creates all kinds of bots. `startCopy` passes it a function for each step:
//
// 1. `build` validates the form.
// 2. `completeForm` loads the liquidation price, if there can be one.
// 3. `checks` make sure that the leader hasn't changed the bot, and that its price is live.
// 4. `summary` creates the contents of the confirmation.
// 5. `create` sends the requests. If the response is lost, `find` searches for the new bots.

/** Values that change while the user decides. `startBot` adds the latest ones to the form before each check. */
interface MarketValues extends Pick<CopyStart, 'price'> {
  available?: Numeric;
}

/** The user's choice, by which `startBot` also recognises a retry after a lost response. */
interface CopyForm extends CopyChoice, Pick<CopyStart, 'tradeInfo'> {
  /** Id of the copied bot. */
  id: string;
}

interface CopyOptions extends Pick<NewBot<object, object>, 'setStopLoss'> {
  /** Balance in the bot's coin. Undefined for guests and while loading. */
  available?: Numeric;
  /** Validates the copy at the current balance and price. Undefined if it is valid. */
  problemOf: (copyForm: CopyChoice & MarketValues) => string | undefined;
  onCreated: () => void;
}

/** Message if the bots of some coins weren't created, or may not have been: a copy creates one bot per coin. */
const missingCoinsText = ({ precision, coin }: PublishedBot, total: number, copyResult?: CopyResult) => {
  // After a lost response, there is no result: only the list of bots shows which coins were copied.
  if (!copyResult) return total > 1 ? $st('copy_not_sure') : undefined;
  if (copyResult.hasUnknownResults) return $st('copy_not_sure');
  if (!copyResult.failed) return undefined;
  const amount = $num(copyResult.amount, { precision, coin: coinName(coin) });
  return $st('order_finish_tips', { amount, total, fail: copyResult.failed });
};

const isFutures = (bot: PublishedBot) =>
  futuresGridsToCopy(bot).length > 0 || bot.order.exchangeMTGFuturesOrder !== undefined;

/** Error text if values that a copy depends on are unknown. */
const missingValueProblem = (bot: PublishedBot, price: string | undefined): string | undefined => {
  if (isFutures(bot) && !isPositive(price)) return $st('grid_error_no_price');
  const hasUnknownRatio = bot.ratios.some(({ ratio }) => Number.isNaN(Number(ratio)));
  return hasUnknownRatio ? $st('copy_spread_unknown') : undefined;
};

/** Throws if the leader has closed or changed the bot, or its profit share, since the user saw them. */
const checkUnchanged = (bot: PublishedBot) =>
  isLeaderShareUnchanged(bot, bot.leaderShare, (latest) => isStillAsDisplayed(latest, bot.order));

/**
 * The price of a spot grid must be live, as it decides whether the leader's stops would close the copy immediately. For futures
 * grids, `startBot` checks this itself, as their confirmation shows the price.
 */
const checkSpotPrice = ({ order }: PublishedBot) => (gridOf(order) ? verifyLivePrices([order]) : true);

/** Adds the copy's estimated liquidation price (`tradeInfo`) for the confirmation, as the one in the form can be outdated. */
const addTradeInfo =
  (bot: PublishedBot) =>
  <Form extends CopyChoice>(form: Form): Observable<Form & Pick<CopyStart, 'tradeInfo'>> => {
    const formWithTradeInfo = defer(() =>
      queries.fetch({
        ...copyTradeInfo(bot, { amount: form.amount, price: latestPrice(bot.order) }),
        staleTime: 0,
      }),
    ).pipe(
      catchError(() => throwError(() => invalidFormError($st('futures_grid_liquidation_unknown')))),
      map((tradeInfo) => ({ ...form, tradeInfo })),
    );
    // `startCopy` runs this check later, too. But a closed bot has no estimate, and the user should read that it is closed.
    return checkUnchanged(bot).pipe(switchMap(() => formWithTradeInfo));
  };

/** Copies a published bot: checks the user's choice, asks for confirmation, and creates one bot or several. */
export const startCopy = (
  bot: PublishedBot,
  choice: CopyChoice,
  { available, setStopLoss, problemOf, onCreated }: CopyOptions,
) => {
  const { id, type, order } = bot;
  const orders = copyOrders(bot, choice);
  // Hedged grids can't be liquidated.
  const canBeLiquidated = isFutures(bot) && !futuresGridsToCopy(bot).some(isCoveredByCoins);
  /** Result for all coins, from `create`. `startBot` only passes on the first new bot. */
  let copyResult: CopyResult | undefined;
  return startBot<CopyForm, MarketValues>(
    {
      // The form at the tap. The functions below receive it as `copyForm`, together with the latest values of `now`.
      typed: { ...choice, id },
      setStopLoss,
      now: () => ({ available, price: latestPrice(order) }),
      completeForm: canBeLiquidated ? addTradeInfo(bot) : undefined,
      build: (copyForm) => {
        const problem = problemOf(copyForm) ?? missingValueProblem(bot, copyForm.price);
        if (problem !== undefined) throw invalidFormError(problem);
        // `startBot` only needs the type and the pair, for its checks. What is sent are the `orders`: see `create`.
        return { gridProParam: { type, base: order.base, quote: order.quote } };
      },
      checks: [() => checkUnchanged(bot), () => checkSpotPrice(bot)],
      summary: (_request, copyForm) => copySummary(bot, copyForm, orders),
      create: ({ note }, requestId) =>
        sendCopies(orders, requestId, note).pipe(
          map((outcome) => {
            copyResult = outcome;
            return outcome.result;
          }),
        ),
      find: (sent) => findCopies(sent, orders),
    },
    {
      kind: { key: type, type },
      // Marks the new bot as a copy of this one.
      seed: { copyType: 'copy_trade', copyFrom: id },
      onCreated: () => {
        const text = missingCoinsText(bot, orders.length, copyResult);
        if (text !== undefined) toast(text, 6000);
        onCreated();
      },
    },
  );
};
