import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { heldCoins } from '@/bot/read/heldCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { hosts, sendChange } from '@/network/request/requests';

interface CoinSlippage {
  base: string;
  /** Maximum slippage as a fraction, when buying and when closing. */
  slippage?: Numeric;
  close_slippage?: Numeric;
}

/**
 * A limit as sent to the server, or `undefined` to keep the current one. To remove a limit, pass the text "0": the number 0 counts as
 * missing.
 */
const requestText = (value?: Numeric) => (value ? new SafeDecimal(value).toFixed() : undefined);

/** Only sends the request. Use `changeSlippage` to change the setting: it also handles lost responses. */
export const sRModifySlippage = (
  { orderId, portfolio }: { orderId: string; portfolio: readonly CoinSlippage[] },
  requestId?: string,
): Observable<string> =>
  sendChange(
    `${hosts().tradingBotApiHost}/${ExchangeOrderType.SR}/${encodeURIComponent(orderId)}/modify_slippage/`,
    {
      portfolio: portfolio.map(({ base, slippage, close_slippage }) => ({
        base,
        slippage: requestText(slippage),
        close_slippage: requestText(close_slippage),
      })),
    },
    { once: requestId },
  ).pipe(map(() => orderId));

/** `slippage` applies while the bot runs, `close_slippage` when it sells its coins at the end. */
export type SlippageField = 'slippage' | 'close_slippage';

/** Maximum slippage of a coin as a fraction. 0 if there is no limit, `NaN` if unknown. */
export const slippageOfCoin = (
  { slippage, closeSlippage = 0 }: { slippage: number; closeSlippage?: number },
  field: SlippageField,
) => (field === 'slippage' ? slippage : closeSlippage);

/** Sets the maximum slippage for each coin of a running basket, as a fraction. "0" removes the limit. */
export const changeSlippage = defineBotChange({
  ifUnchanged: ({ exchangeSROrder }) => ({
    slippage: heldCoins(exchangeSROrder).map(({ base, slippage, closeSlippage }) => [
      base,
      slippage,
      closeSlippage,
    ]),
  }),
  run: (bot, portfolio: readonly { base: string; slippage: string }[], field: SlippageField = 'slippage') =>
    changeSetting(bot, {
      kind: 'slippage',
      choice: portfolio.map(({ base, slippage }) => ({ base, [field]: slippage })),
      send: (requested, requestId) => sRModifySlippage({ orderId: bot.id, portfolio: requested }, requestId),
      isAlreadyApplied: (latest, requested) =>
        requested.every((wanted) =>
          heldCoins(latest.exchangeSROrder).some(
            (coin) => coin.base === wanted.base && slippageOfCoin(coin, field) === Number(wanted[field]),
          ),
        ),
      done: $st('trade_changed_success'),
    }),
});
