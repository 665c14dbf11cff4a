import { map, type Observable, of } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { Numeric } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { idleFunds } from '@/trade_api/bots/botActions';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { recordsOf, textOf } from '@/trade_api/orders/fields';
import { askWithBody, hosts } from '@/trade_api/requests';

/** How the money of a kind of bot moves while it runs, always in its quote coin. */
export interface BotMoney {
  /** What the bot's service calls that which moves. */
  type: 'investment' | 'invest' | 'margin';
  /** What the user has put in and not taken out; nothing where that isn't told. */
  invested?: Numeric;
  /** The most that can leave, as the servers count it. Without it only the refusal of too much tells that. */
  askMost?: () => Observable<string | undefined>;
  /** It only comes out with the bot's end, or as profit. */
  isOneWay?: boolean;
}

const idleMoney = ({ id, orderType, quote }: ExchangeOrder) =>
  idleFunds(id, orderType).pipe(
    map(({ idle_funds }) => textOf(recordsOf(idle_funds).find(({ coin }) => coin === quote)?.transferable)),
  );

const spareMargin = ({ id, orderType }: ExchangeOrder) =>
  askWithBody<{ max_amount?: string }>(
    `${hosts().tradingBotApiHost}/${orderType}/${id}/margin_transfer_check/`,
    { type: 'out', extra_margin: '0' },
    { authType: AuthType.Access },
  ).pipe(map(({ max_amount }) => max_amount));

/** Nothing for kinds whose money can't move, or has sheets of its own. */
export const moneyOf = (bot: ExchangeOrder): BotMoney | undefined => {
  switch (bot.orderType) {
    case ExchangeOrderType.martingale:
      return {
        type: 'investment',
        invested: bot.exchangeMTGOrder?.totalInvest,
        askMost: () => idleMoney(bot),
      };
    case ExchangeOrderType.futures_martingale:
      return { type: 'margin', askMost: () => spareMargin(bot) };
    case ExchangeOrderType.gridV4:
    case ExchangeOrderType.gridV5:
      return {
        type: 'investment',
        invested: (bot.exchangeGridV4Order ?? bot.exchangeGridV5Order)?.totalCost,
        isOneWay: true,
      };
    case ExchangeOrderType.SR:
      return { type: 'investment', invested: bot.exchangeSROrder?.totalInvest };
    case ExchangeOrderType.fsa:
      return { type: 'investment', invested: bot.exchangeFSAOrder?.investment };
    case ExchangeOrderType.cm_fsa:
      return { type: 'investment', invested: bot.exchangeCMFSAOrder?.investment };
    case ExchangeOrderType.copy_bot: {
      const { running_order_quote_investment: invested, usable_quote_amount: usable } =
        bot.exchangeCopyBotOrder ?? {};
      return { type: 'invest', invested, askMost: () => of(usable?.toString()) };
    }
    default:
      return undefined;
  }
};
