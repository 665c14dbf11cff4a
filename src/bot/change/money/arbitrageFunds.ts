import { defer, from, map, of } from 'rxjs';
import { CM_FSAMinInvest } from '@/bot/arbitrage/coinMargined';
import { queryMinInvest as minArbitrageInvestment } from '@/bot/arbitrage/minInvestment';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { serverMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import type { ArbitrageOrder } from '@/bot/read/arbitrageRecord';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  queryFSAMaxMarginWithDrawn as maxMarginWithdrawal,
  queryMaxProfitWithDrawn as maxProfitWithdrawal,
} from './arbitrageMargin';
import { fetchIdleFunds } from './fetchIdleFunds';
import { maxReduciblePercent, maxReduciblePercentInCoin } from './reducible';
import type { TransferableFunds } from './TransferableFunds';

// Funds that users can add to a running arbitrage, and withdraw from it. An arbitrage holds a coin and is short in its perpetual:
// `legs` is the record of these two positions.

/** Price of the perpetual. Throws if it is unknown, so that nothing can be withdrawn. */
const swapPriceOf = ({ swapBase = '', swapQuote = '' }: { swapBase?: string; swapQuote?: string }) =>
  requireLatestPrice({ base: swapBase, quote: swapQuote });

const shareOf = (investment: Numeric, percent: number) =>
  new SafeDecimal(investment).times(percent).div(100).toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR).toFixed();

/** Minimum addition, calculated by the app. Additions are traded on both markets, like a new arbitrage. */
const minAddition = (bot: ExchangeOrder, legs: ArbitrageOrder): string | undefined => {
  const spot = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  const perpetual = SymbolDataProvider.getSymbol(`${legs.swapBase}/${legs.swapQuote}`);
  if (!spot || !perpetual) return undefined;
  const prices = { spotPrice: requireLatestPrice(bot), perpetualPrice: swapPriceOf(legs) };
  return minArbitrageInvestment({ spot, perpetual, ...prices, leverage: legs.leverage });
};

/** Investment in both positions, which can partly be withdrawn. */
export const arbitrageInvestment = (bot: BotOf<'fsa'>): TransferableFunds => {
  const { exchangeFSAOrder: legs, base, quote, orderType } = bot;
  const maxReduction = (minInvestment: string) => {
    const percent = maxReduciblePercent({
      position: legs.spotPosition,
      leverage: legs.leverage,
      minInvestment,
      price: swapPriceOf(legs),
    });
    return shareOf(legs.investment, percent);
  };
  return {
    type: 'investment',
    withdrawalNote: 'bot_money_leaves',
    invested: legs.investment,
    // Deferred, so that an unknown price becomes an error of the request.
    requestMin: () => defer(() => of(minAddition(bot, legs))),
    requestMax: () =>
      from(
        serverMinInvestment(orderType, {
          base,
          quote,
          leverage: String(legs.leverage || 1),
          // Always too low, so the server responds with its minimum investment. That much has to remain in the bot.
          investment: '0',
        }).queryFn(),
      ).pipe(map((minimum) => minimum && maxReduction(minimum))),
  };
};

/**
 * Like `arbitrageInvestment`, for arbitrages with a coin-margined perpetual. Both the contracts at their current value and the
 * investment must keep their minimum.
 */
export const coinArbitrageInvestment = ({
  exchangeCMFSAOrder: legs,
  base,
}: BotOf<'cm_fsa'>): TransferableFunds => {
  const minInvestment = CM_FSAMinInvest({ spotCoin: base });
  return {
    type: 'investment',
    withdrawalNote: 'bot_money_leaves',
    invested: legs.investment,
    requestMin: () => of(String(minInvestment)),
    requestMax: () =>
      defer(() => {
        const percent = maxReduciblePercentInCoin(base, legs.swapPosition, swapPriceOf(legs));
        const reducible = SafeDecimal.min(
          shareOf(legs.investment, percent),
          new SafeDecimal(legs.investment).minus(minInvestment),
        );
        return of(SafeDecimal.max(0, reducible).toFixed());
      }),
  };
};

/**
 * Margin of the perpetual, or its funding profit. Undefined for bots without these funds. Coin-margined arbitrages receive their
 * profit in coins, so only the part that was already sold can be withdrawn.
 */
export const arbitrageFunds = (
  bot: ExchangeOrder,
  fundsType: 'margin' | 'profit',
): TransferableFunds | undefined => {
  const { exchangeFSAOrder: legs, exchangeCMFSAOrder: coinMarginedLegs } = bot;
  if (coinMarginedLegs && fundsType === 'profit')
    return { type: fundsType, hasFixedDirection: true, requestMax: () => fetchIdleFunds(bot) };
  if (!legs) return undefined;
  const maxOf = fundsType === 'margin' ? maxMarginWithdrawal : maxProfitWithdrawal;
  return {
    type: fundsType,
    hasFixedDirection: fundsType === 'profit',
    requestMax: () => defer(() => of(maxOf(legs, swapPriceOf(legs)))),
  };
};
