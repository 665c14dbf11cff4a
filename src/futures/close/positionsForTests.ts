import { toCustomAsset } from '@/futures/account/parseAccount';
import { getTotalProfit, openQuantityOf } from '@/futures/oneClick/figures';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { realizedResultOf } from '@/futures/records/realizedResult';
import type { InvestmentFrom } from '@/futures/terms/oneClick';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FutureOrderMarginType } from '@/order/terms';
import { demoAccountOf } from '../../../sandbox/account/accounts';
import { createClock } from '../../../sandbox/core/clock';
import type { World } from '../../../sandbox/core/service';
import type { Holding } from '../../../sandbox/exchange/bots/bot';
import { exchangeOf } from '../../../sandbox/exchange/exchange';
import { openWithLoan } from '../../../sandbox/exchange/futures/loan';
import { houseAccount } from '../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../sandbox/exchange/money';
import type { RequestContext } from '../../../sandbox/exchange/services/authenticatedRoute';
import { feesOf } from '../../../sandbox/exchange/services/fees';
import { registerPositionRecords } from '../../../sandbox/futures/futuresRecords';
import { createMarket } from '../../../sandbox/market/market';
import type { JsonObject } from '../../../sandbox/market/wire';
import { type CloseResult, manualCloseResult, oneClickCloseResult } from './closeResult';

const user = '1';
const closing = { rates: feesOf('BTC.PERP/USDT'), feeType: 'taker' } as const;

/** Creates an exchange with two users and a stopped clock. */
export const openExchange = () => {
  const world: World = { clock: createClock(Date.UTC(2026, 5, 1)), market: createMarket(1) };
  world.clock.set(world.clock.now(), true);
  const exchange = exchangeOf(world);
  const { ledger, market } = exchange;
  for (const ledgerAccount of [`${user}/spot`, `${user}/trader`, '2/spot'])
    for (const [coin, amount] of [
      ['USDT', 50_000],
      ['BTC', 2],
      // The demo currency.
      ['VAVERU', 10_000],
    ] as const)
      ledger.move(houseAccount, ledgerAccount, coin, money(amount), 'deposit');
  return {
    world,
    exchange,
    /** Balance change of a user's ledger account by the selected journal entries. */
    paidInto: (ledgerAccount: string, isCounted: (entry: (typeof ledger.journal)[number]) => boolean) =>
      ledger.journal.filter(isCounted).reduce((sum, { from, to, amount }) => {
        const sign = Number(to === ledgerAccount) - Number(from === ledgerAccount);
        return sum + sign * Number(formatMoney(amount));
      }, 0),
    /** Multiplies prices by a factor, and moves time on by half a month. */
    step: (factor: number) => {
      for (const coin of ['BTC', 'ETH']) market.stepCoin(coin, factor, world.clock.now());
      world.clock.shift(15 * day);
      exchange.catchUp();
    },
  };
};
type TestExchange = ReturnType<typeof openExchange>;
type Side = 'BUY' | 'SELL';

interface TestPosition {
  /** Closes a quarter of the position. */
  closePart: () => void;
  /** Result that the closing sheet displays for the rest, and the profit booked for closed parts. */
  displayedResult: () => { result: number; booked: number };
  close: () => void;
  /** Total profit in the record of the ended position. */
  recordedProfit: () => number;
  /** Payouts from the ledger to the user, less the invested amount. */
  paidAmount: () => number;
}

export const inNumbers = ({ result, booked }: CloseResult) => ({
  result: result.toNumber(),
  booked: booked.toNumber(),
});

/** A one-click position. The sandbox keeps it as a bot of the type `futures_lite`. */
const oneClick = (
  { exchange, paidInto }: TestExchange,
  { id, pair, ledgerAccount, request }: Holding,
  { isBonus }: { isBonus: boolean } = { isBonus: false },
): TestPosition => {
  const { holdings } = exchange;
  const currentPosition = () =>
    transferOrderAPIToUI(JSON.parse(JSON.stringify(holdings.toWire(holdings.find(user, id)))));
  const openQuantity = () => openQuantityOf(currentPosition()).abs();
  const isOfPosition = ({ from, to }: { from: string; to: string }) =>
    from === ledgerAccount || to === ledgerAccount;
  return {
    closePart: () =>
      holdings.act(user, id, 'liquidate', { quantity: openQuantity().div(4).toFixed(pair.amountDecimals) }),
    displayedResult: () => {
      const price = formatMoney(exchange.priceOf(pair));
      return inNumbers(
        oneClickCloseResult(currentPosition(), { quantity: openQuantity(), price, ...closing }),
      );
    },
    close: () => holdings.act(user, id, 'cancel', {}),
    // The price makes no difference for ended positions.
    recordedProfit: () => getTotalProfit(currentPosition(), 0).toNumber(),
    paidAmount: () => {
      const spot = `${user}/spot`;
      // The return of prop trading funds isn't counted, as it includes the profit.
      if (!isBonus) return paidInto(spot, isOfPosition);
      // The exchange pays a bonus into the spot account before it is invested, and takes back what is left of it. Only the entry of
      // the return has the order's id (`of`), so the bonus itself is added.
      const bonus = Number(request.quote_invest);
      return bonus + paidInto(spot, (entry) => isOfPosition(entry) || entry.of === id);
    },
  };
};

const manualPosition =
  (symbol: string, quantity: string, marginType: FutureOrderMarginType) =>
  (opened: TestExchange, side: Side): TestPosition => {
    const { world, exchange, paidInto } = opened;
    const { futures, positions, market } = exchange;
    const pair = market.find(symbol);
    if (!pair) throw new Error(`There is no ${symbol}`);
    const trade = (way: Side, amount: string) =>
      futures.place({
        userId: user,
        pair,
        side: way,
        type: 'MARKET_QTY',
        positionSide: 'BOTH',
        price: 0n,
        quantity: money(amount),
      });
    const oppositeSide = side === 'BUY' ? 'SELL' : 'BUY';
    futures.settings.setIsolated(user, pair, marginType === 'ISOLATED');
    futures.settings.setLeverage(user, pair, 2);
    trade(side, quantity);
    const id = positions.of(user).find((position) => position.pair === pair)?.id ?? '';
    const currentPosition = () => {
      const account = toCustomAsset(JSON.parse(JSON.stringify(positions.accountOf(user))));
      const position = account.positionIdMap[id];
      if (!position) throw new Error(`There is no position in ${symbol}`);
      return position;
    };
    const openQuantity = () => new SafeDecimal(currentPosition().positionQuantity).abs().toFixed();
    const requestRecords = (path: string, query: Record<string, string> = {}) =>
      toRecordOrEmpty(answerOf(path, { world, exchange, userId: user, query }));
    const realizedResult = (realized: string) => {
      const { cashflows } = requestRecords('/positions/cashflow_summary', { position_ids: id });
      const flows = toRecordList(toRecordOrEmpty(toRecordOrEmpty(cashflows)[id]).items).map(
        ({ type, coins }) => ({
          type: String(type),
          coins: toRecordList(coins).map(({ coin, amount }) => ({
            coin: String(coin),
            amount: String(amount),
          })),
        }),
      );
      return realizedResultOf(flows, { coin: pair.quote, realized });
    };
    return {
      closePart: () => trade(oppositeSide, new SafeDecimal(quantity).div(4).toFixed(pair.amountDecimals)),
      displayedResult: () => {
        const position = currentPosition();
        const all = { quantity: openQuantity(), price: formatMoney(exchange.priceOf(pair)), ...closing };
        return inNumbers(manualCloseResult(position, all, realizedResult(position.realizedPnl)));
      },
      close: () => trade(oppositeSide, openQuantity()),
      recordedProfit: () => {
        const ended = toRecordList(requestRecords('/positions/history').positions).find(
          ({ position_id }) => position_id === id,
        );
        const { profit, costs } = realizedResult(String(ended?.realized_pnl));
        return profit.plus(costs).toNumber();
      },
      // The exchange ("house") pays all profits, and receives all losses and fees.
      paidAmount: () => -paidInto(houseAccount, (entry) => entry.of === id),
    };
  };

/** Calls a handler of the sandbox's position records directly, without a server. */
const answerOf = (path: string, context: Pick<RequestContext, 'world' | 'exchange' | 'userId' | 'query'>) => {
  const handlers = new Map<string, (context: RequestContext) => unknown>();
  registerPositionRecords((route, handler) => handlers.set(route, handler));
  const defaults = { origin: '', account: demoAccountOf(context.world), params: {}, body: {} };
  return handlers.get(path)?.({ ...defaults, ...context });
};

const request = { base: 'BTC.PERP', quote: 'USDT', leverage: '2', quote_invest: '1000' };
const coinMargined = { ...request, base: 'USDT.PERP', quote: 'BTC', quote_invest: '0.02' };

const ownPosition =
  (settings: JsonObject) =>
  (opened: TestExchange, side: Side): TestPosition =>
    oneClick(opened, opened.exchange.holdings.create(user, 'futures_lite', { ...settings, side }));
const copiedPosition =
  (settings: JsonObject) =>
  (opened: TestExchange, side: Side): TestPosition => {
    const { holdings } = opened.exchange;
    const leader = holdings.create('2', 'futures_lite', { ...settings, side });
    leader.share = { id: `of ${leader.id}`, settings: { nickname: 'Leader', share_ratio: '0.1' } };
    return ownPosition({ ...settings, copy_from: leader.id, copy_type: 'copy_trade' })(opened, side);
  };
/** A position paid by the exchange: with a bonus, or for prop trading, whose profit also goes to the exchange. */
const fundedPosition =
  (settings: JsonObject, { isProfitForExchange }: { isProfitForExchange: boolean }) =>
  (opened: TestExchange, side: Side): TestPosition => {
    const { exchange } = opened;
    const loan = {
      coin: String(settings.quote),
      amount: money(String(settings.quote_invest)),
      isProfitForExchange,
    };
    const holding = openWithLoan(exchange, user, loan, () =>
      exchange.holdings.create(user, 'futures_lite', { ...settings, side }),
    );
    return oneClick(opened, holding, { isBonus: !isProfitForExchange });
  };

/**
 * Opens a position of each kind: by margin mode, or by the funds that pay for it. Names with "Coin" are coin-margined. A missing
 * kind does not compile.
 */
export const openPositionOfKind: Record<
  FutureOrderMarginType | InvestmentFrom | 'own' | 'ownCoin' | 'copied' | 'copiedCoin' | 'bonus',
  (opened: TestExchange, side: Side) => TestPosition
> = {
  CROSS: manualPosition('BTC.PERP/USDT', '0.02', 'CROSS'),
  ISOLATED: manualPosition('ETH.PERP/USDT', '0.2', 'ISOLATED'),
  own: ownPosition(request),
  ownCoin: ownPosition(coinMargined),
  copied: copiedPosition(request),
  copiedCoin: copiedPosition(coinMargined),
  bonus: fundedPosition({ ...request, is_bonus: true }, { isProfitForExchange: false }),
  FUTURES_LITE_PROP_TRADING_VIRTUAL: fundedPosition(
    { ...request, quote: 'VAVERU', investment_from: 'FUTURES_LITE_PROP_TRADING_VIRTUAL' },
    { isProfitForExchange: true },
  ),
  FUTURES_LITE_PROP_TRADING_REAL: fundedPosition(
    { ...request, investment_from: 'FUTURES_LITE_PROP_TRADING_REAL' },
    { isProfitForExchange: true },
  ),
};
