import { openQuantityOf } from '@/futures/oneClick/figures';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { getTotalProfit } from '@/futures/oneClick/profits';
import type { Holding } from '../../../sandbox/exchange/bots/bot';
import { openWithLoan } from '../../../sandbox/exchange/futures/loan';
import { houseAccount } from '../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../sandbox/exchange/money';
import type { JsonObject } from '../../../sandbox/market/wire';
import { oneClickCloseResult } from './closeResult';
import {
  closingFee,
  leader,
  type Side,
  type TestExchange,
  type TestPosition,
  user,
} from './exchangeForTests';

// One-click positions: the sandbox keeps them as bots of the type `futures_lite`.

const toTestPosition = (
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
      return oneClickCloseResult(currentPosition(), { quantity: openQuantity(), price, ...closingFee });
    },
    close: () => holdings.act(user, id, 'cancel', {}),
    // The price makes no difference for ended positions.
    recordedProfit: () => getTotalProfit(currentPosition(), 0).toNumber(),
    paidAmount: () => {
      const spot = `${user}/spot`;
      const payoutLessInvestment = paidInto(spot, isOfPosition);
      if (!isBonus) return payoutLessInvestment;
      // The exchange has paid the investment, and takes back what a loss has left of it.
      const investment = Number(request.quote_invest);
      const takenBack = paidInto(houseAccount, ({ from, of }) => from === spot && of === id);
      return payoutLessInvestment + investment - takenBack;
    },
  };
};

export const ownPosition =
  (settings: JsonObject) =>
  (opened: TestExchange, side: Side): TestPosition =>
    toTestPosition(opened, opened.exchange.holdings.create(user, 'futures_lite', { ...settings, side }));

export const copiedPosition =
  (settings: JsonObject) =>
  (opened: TestExchange, side: Side): TestPosition => {
    const { holdings } = opened.exchange;
    const original = holdings.create(leader, 'futures_lite', { ...settings, side });
    original.share = { id: `of ${original.id}`, settings: { nickname: 'Leader', share_ratio: '0.1' } };
    return ownPosition({ ...settings, copy_from: original.id, copy_type: 'copy_trade' })(opened, side);
  };

/** A position paid by the exchange: with a bonus, or for prop trading, whose profit also goes to the exchange. */
export const fundedPosition =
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
    // The records of prop trading show the profit of the position, although the exchange takes it. So nothing is subtracted there.
    return toTestPosition(opened, holding, { isBonus: !isProfitForExchange });
  };
