/*
 * Opens a position for the test user with a market order on the sandbox exchange, and returns
 * functions that close it and read its result in three ways: as the closing sheet works it out, as
 * the position records state it, and as the ledger has paid it. All of them share the exchange
 * passed in and the id found right after opening. The displayed result needs a position that is
 * still open, the recorded profit one that has ended.
 */
import { toCustomAsset } from '@/futures/account/parseAccount';
import { realizedResultOf } from '@/futures/records/realizedResult';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FutureOrderMarginType } from '@/order/terms';
import { demoAccountOf } from '../../../sandbox/account/accounts';
import { houseAccount } from '../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../sandbox/exchange/money';
import type { RequestContext } from '../../../sandbox/exchange/services/authenticatedRoute';
import { registerPositionRecords } from '../../../sandbox/futures/futuresRecords';
import { manualCloseResult } from './closeResult';
import { closingFee, type Side, type TestExchange, type TestPosition, user } from './exchangeForTests';

/** Calls a handler of the sandbox's position records directly, without a server. */
const answerOf = (path: string, context: Pick<RequestContext, 'world' | 'exchange' | 'userId' | 'query'>) => {
  const handlers = new Map<string, (context: RequestContext) => unknown>();
  // In place of a router, the callback stores each handler under its route, so that it can be
  // looked up by path.
  registerPositionRecords((route, handler) => handlers.set(route, handler));
  const defaults = { origin: '', account: demoAccountOf(context.world), params: {}, body: {} };
  return handlers.get(path)?.({ ...defaults, ...context });
};

export const manualPosition =
  (symbol: string, quantity: string, marginType: FutureOrderMarginType) =>
  (opened: TestExchange, side: Side): TestPosition => {
    const { world, exchange, paidInto } = opened;
    const { futures, positions, market } = exchange;
    const pair = market.find(symbol);
    if (!pair) throw new Error(`There is no ${symbol}`);
    // Opens and closes alike: the amount has no sign, and `way` gives the direction. An order of
    // the opposite side reduces the position.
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
    // Margin mode and leverage come before the order, so that the position opens with them.
    futures.settings.setIsolated(user, pair, marginType === 'ISOLATED');
    futures.settings.setLeverage(user, pair, 2);
    trade(side, quantity);
    // Kept from the start, as the records and journal entries are matched by it after the position
    // has ended.
    const id = positions.of(user).find((position) => position.pair === pair)?.id ?? '';
    const currentPosition = () => {
      // The trip through JSON leaves the plain values that an answer of a server would hold. Each
      // call reads the account anew, so earlier trades and price steps count.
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
      // A quarter of the opening quantity, not of what is open now: of 0.02 it closes 0.005, and
      // 0.015 stays.
      closePart: () => trade(oppositeSide, new SafeDecimal(quantity).div(4).toFixed(pair.amountDecimals)),
      displayedResult: () => {
        const position = currentPosition();
        // Estimates closing all that is still open at the current price, which is what `close`
        // then trades.
        const all = { quantity: openQuantity(), price: formatMoney(exchange.priceOf(pair)), ...closingFee };
        return manualCloseResult(position, all, realizedResult(position.realizedPnl));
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
