import { firstValueFrom, map, type Observable } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { change, type ChangeTools } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { isTotalStillAcceptable } from '@/change/priceMoves';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { PricesUnavailableError, withPriceTimeout } from '@/change/requireLivePrice';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { toNumberOrZero } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { getSessionNumber } from '@/network/user/userChange';
import { placeSpotOrder } from '@/order/spot/placeSpotOrder';
import { feeIn } from '@/order/spot/SpotOrder';
import { waitUntilFilled } from '@/order/spot/waitUntilFilled';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { RefreshBalancesFull, RefreshBalancesFullObservable } from '@/wallet/balances/fullBalance';
import { findTrade, OrderNotFilledError, type Trade } from '@/wallet/swap/findTrade';
import { amountOn, coinsOf, type PairMap, pairToSellOn } from './coinsToSell';

interface Sale {
  coin: string;
  amount: string;
  /** In US dollars, as displayed to the user. */
  worth: string;
}

interface Pair {
  base: string;
  quote: string;
}

const sellAtMarket = async ({ base, quote }: Pair, amount: string, send: ChangeTools['send']) => {
  const order = { base, quote, side: 'sell', type: ExchangeOrderType.market, amount } as const;
  const trade = await send<Trade>(
    (requestId) =>
      placeSpotOrder({ marketParam: order }, requestId).pipe(map(({ orderId }) => ({ orderId }))),
    (sent) => findTrade(sent, order),
    { createsRecord: true },
  );
  if (trade.isUntraded) throw new OrderNotFilledError();
  return trade;
};

/** Throws if the coins have lost value, or are no longer there. */
const checkWorth = async (sales: readonly Sale[]) => {
  const latestBalances = withPriceTimeout(RefreshBalancesFullObservable(localeData.read().locale));
  const coins = coinsOf(await firstValueFrom(latestBalances));
  const held = sales.flatMap((sale) => coins.find(({ coin }) => coin === sale.coin) ?? []);
  const latest = held.map(({ worth }) => {
    if (worth === undefined) throw new PricesUnavailableError();
    return worth;
  });
  const displayedTotal = SafeDecimal.sum(0, ...sales.map(({ worth }) => worth));
  if (!isTotalStillAcceptable(latest, displayedTotal)) throw new OutdatedError();
};

/** Sells a coin for USDT. Without a USDT pair, sells it for another coin first, and then sells that. */
export const MoveUSSellCoin = async (
  { coin, amount }: Sale,
  pairs: PairMap,
  { check, send }: ChangeTools,
): Promise<Trade> => {
  const pair = pairToSellOn(coin, pairs);
  if (!pair) throw { code: -1, message: `${coin} not support trade` };
  const quantity = amountOn(pair, amount);
  await check(() =>
    checkSlippageWithWarning({
      title: $st('move_slippage', { coin: SymbolDataProvider.getCoinDisplay(coin) }),
      pair: { base: pair.base, quote: pair.quote },
      side: 'SELL',
      quantity,
      quantityType: 'base',
      tradeType: 'spot',
    }),
  );
  const first = await sellAtMarket(pair, quantity, send);
  if (pair.quote === 'USDT') return first;

  const order = await waitUntilFilled(`${pair.base}/${pair.quote}`, first.orderId);
  if (!order) throw { code: -2, message: 'order not found' };
  const symbol = `${order.quote}/USDT`;
  const usdtPair = pairs.get(symbol);
  if (!usdtPair) throw { code: -3, message: `not found changed symbol: ${symbol}` };
  const { exchangeCustomOrder: sold } = order;
  // An unknown fee counts as 0: the exchange rejects to sell more than the balance.
  const received = new SafeDecimal(sold.filled_value).minus(toNumberOrZero(feeIn(order.quote, sold)));
  const rest = amountOn(usdtPair, received.toFixed());
  if (!(Number(rest) > 0)) throw { code: -4, message: `not found filled_value: ${JSON.stringify(sold)}` };
  return sellAtMarket(usdtPair, rest, send);
};

export interface SaleResult {
  coin: string;
  saleOutcome: ChangeOutcome;
}

/** Locked while coins are being sold. */
export const saleLockKey = 'move';

/**
 * Sells coins that the edition for the United States doesn't support, one after the other, after a single confirmation. Each sale
 * is a change of its own, so that a failure doesn't affect the others, and each lost response is resolved separately.
 */
export const sellCoins = (
  sales: readonly Sale[],
  pairs: PairMap,
  confirm: Observable<boolean>,
  notify: (outcome: ChangeOutcome<SaleResult[]>) => void,
) => {
  const session = getSessionNumber();
  return change({
    lockKey: saleLockKey,
    kind: 'wallet.sell',
    choice: sales,
    precondition: noPrecondition('each coin is sold by a change of its own'),
    steps: async (chosen, { askUser, check }) => {
      await askUser(confirm);
      await check(() => checkWorth(chosen));
      const results: SaleResult[] = [];
      for (const sale of chosen) {
        // Another user may have signed in. The remaining coins then have no result.
        if (session !== getSessionNumber()) break;
        const outcome = await change({
          lockKey: `${saleLockKey}/${sale.coin}`,
          kind: 'wallet.sell',
          choice: sale,
          precondition: noPrecondition('sells the amount that was shown; `checkWorth` compares its value'),
          // The value changes with the price, so it doesn't identify the sale.
          dedupeBy: ({ coin, amount }) => [coin, amount],
          steps: async (one, tools) => {
            // The price may have changed while the previous coins were sold.
            await tools.check(() => checkWorth([one]));
            return MoveUSSellCoin(one, pairs, tools);
          },
          // The outcomes of all sales are reported together.
          onOutcome: () => {},
        });
        results.push({ coin: sale.coin, saleOutcome: outcome });
      }
      RefreshBalancesFull();
      void queries.refresh(['spotOrders']);
      return results;
    },
    onOutcome: notify,
  });
};
