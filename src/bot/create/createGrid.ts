import { defer, from, map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { SelectorSheet } from '@/component/alert/SelectorSheet';
import { appSheet } from '@/component/sheet/appSheet';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { findBotByRequest } from '@/trade_api/bots/botLists';
import { createOrder, type OrderRequest } from '@/trade_api/bots/createOrder';
import type { GridForm } from '../grid/gridForm';

/** Above these, the bot's first purchase can move the price. */
const largeInvestment: Partial<Record<string, number>> = { USDT: 50_000, BTC: 1, ETH: 10 };
const offered = '0.05';

/**
 * Offers a limit to the opening price of a large investment. Gives the form with the user's answer; false when the user
 * went away.
 */
export const checkChangeSlippageControl = (form: GridForm): Observable<GridForm | false> => {
  const most = largeInvestment[form.earnCoin];
  // With both coins, the investment is what each order trades, and no limit is sent.
  const isLarge = most !== undefined && !form.useAllCoins && new SafeDecimal(form.invest).greaterThan(most);
  if (!isLarge || form.openPriceLimit) return of(form);
  const value = '5%';
  return SelectorSheet(
    appSheet,
    $st('trading_bot_advanced_slippage_title'),
    $st('grid_create_order_big_invest_change_slippage_tip', { value }),
    [
      { key: offered, name: $st('yes_please_set_as', { value }) },
      { key: 'no', name: $st('no_keep_no_control') },
    ],
    offered,
  ).pipe(
    map((choice) => {
      if (choice === undefined) return false;
      return choice === offered ? { ...form, openPriceLimit: offered, useAllCoins: false } : form;
    }),
  );
};

export interface GridCreation {
  form: GridForm;
  /** Makes the request, or throws what is wrong with the form. */
  build: (form: GridForm) => OrderRequest;
  /** Each may ask the user; only a yes goes on. */
  checks?: readonly ((form: GridForm, request: OrderRequest) => Observable<boolean>)[];
  /** Shows what will be sent, and gives what the user has said yes to. */
  confirm: (form: GridForm, request: OrderRequest) => Observable<OrderRequest | false>;
}

/** What the user has typed: all of a form but prices and balances, which move by themselves. */
const typedIn = (form: GridForm) => ({
  ...form,
  currentPrice: undefined,
  needBase: undefined,
  needQuote: undefined,
  baseAvailable: undefined,
  quoteAvailable: undefined,
});

/** Starts a bot, one at a time. Gives one value, whatever stops it: true once the bot has been started. */
export const createOrderAction = ({ form, build, checks = [], confirm }: GridCreation): Observable<boolean> =>
  defer(() =>
    from(
      change({
        thing: 'bot/create',
        what: 'create',
        choice: form,
        sameBy: typedIn,
        steps: async (typed, { ask, send }) => {
          const chosen = await ask(checkChangeSlippageControl(typed));
          const request = build(chosen);
          for (const check of checks) await ask(check(chosen, request));
          const confirmed = await ask(confirm(chosen, request));
          return send(
            (once) => createOrder(confirmed, once).pipe(map(({ orderId }) => orderId)),
            (once) => findBotByRequest(once).pipe(map((bot) => bot?.id)),
          );
        },
      }),
    ),
  ).pipe(map(({ end }) => end === 'accepted'));
