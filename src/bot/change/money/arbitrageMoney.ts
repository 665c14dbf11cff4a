/*
 * Works out how much money a running arbitrage can take in or give back, and returns it as a
 * `BotMoney` whose limits are functions. Both exported functions pick their branch by which of the
 * bot's two leg records exists, and give no `BotMoney` if none fits. Prices are read when a limit
 * is requested, not when the object is built, so a form that stays open doesn't calculate with an
 * old price.
 */
import { defer, from, map, of } from 'rxjs';
import { CM_FSAMinInvest } from '@/bot/arbitrage/coinMargined';
import { queryMinInvest } from '@/bot/arbitrage/leastInvestment';
import { openPriceOf } from '@/bot/latestPrice';
import { leastInvestment } from '@/bot/orderSize/leastInvestment';
import type { ArbitrageOrder } from '@/bot/read/arbitrageRecord';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queryFSAMaxMarginWithDrawn, queryMaxProfitWithDrawn } from './arbitrageMargin';
import type { BotMoney } from './BotMoney';
import { idleMoney } from './idleMoney';
import { mostReducible, mostReducibleInCoin } from './reducible';

/** Price of the perpetual. Without a price, nothing can be withdrawn. */
const swapPriceOf = ({ swapBase = '', swapQuote = '' }: { swapBase?: string; swapQuote?: string }) =>
  openPriceOf({ base: swapBase, quote: swapQuote });

/**
 * Rounds down to two decimals, so the result never exceeds the share: 33.3 percent of 100.55 is
 * 33.48315 and becomes "33.48".
 */
const shareOf = (investment: Numeric, percent: number) =>
  new SafeDecimal(investment).times(percent).div(100).toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR).toFixed();

/** Additions are traded on both markets, like a new arbitrage. */
const minAddition = (bot: ExchangeOrder, legs: ArbitrageOrder): string | undefined => {
  const spot = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  const perpetual = SymbolDataProvider.getSymbol(`${legs.swapBase}/${legs.swapQuote}`);
  // If the catalogue lacks either market, the minimum is unknown, and `askLeast` emits undefined
  // instead of failing.
  if (!spot || !perpetual) return undefined;
  const prices = { spotPrice: openPriceOf(bot), perpetualPrice: swapPriceOf(legs) };
  return queryMinInvest({ spot, perpetual, ...prices, leverage: legs.leverage });
};

/** Investment in both positions, which can partly be withdrawn. */
export const arbitrageInvestment = (bot: ExchangeOrder): BotMoney | undefined => {
  const { exchangeFSAOrder: legs, exchangeCMFSAOrder: inCoin, base, quote, orderType } = bot;
  if (legs)
    return {
      type: 'investment',
      takenNote: 'bot_money_leaves',
      invested: legs.investment,
      askLeast: () => defer(() => of(minAddition(bot, legs))),
      // The minimum has to be fetched before the maximum can be calculated, because
      // `mostReducible` needs it as `least`. An undefined or empty minimum passes through `&&`
      // unchanged, so no share is calculated from it.
      askMost: () =>
        from(
          leastInvestment(orderType, {
            base,
            quote,
            leverage: String(legs.leverage || 1),
            investment: '0',
          }).ask(),
        ).pipe(
          map(
            (minimum) =>
              minimum &&
              shareOf(
                legs.investment,
                mostReducible({
                  position: legs.spotPosition,
                  leverage: legs.leverage,
                  least: minimum,
                  price: swapPriceOf(legs),
                }),
              ),
          ),
        ),
    };
  return (
    inCoin && {
      type: 'investment',
      takenNote: 'bot_money_leaves',
      invested: inCoin.investment,
      askLeast: () => of(String(CM_FSAMinInvest({ spotCoin: base }))),
      askMost: () =>
        defer(() =>
          of(shareOf(inCoin.investment, mostReducibleInCoin(base, inCoin.swapPosition, swapPriceOf(inCoin)))),
        ),
    }
  );
};

/** Margin of the perpetual, or its funding profit. Profit in coins can be withdrawn only after it was sold. */
export const arbitrageFunds = (bot: ExchangeOrder, what: 'margin' | 'profit'): BotMoney | undefined => {
  const { exchangeFSAOrder: legs, exchangeCMFSAOrder: inCoin } = bot;
  // Has to precede the check of `legs`, which would return undefined for a bot that has only the
  // coin-margined record. Its margin does end there.
  if (inCoin && what === 'profit') return { type: what, isOneWay: true, askMost: () => idleMoney(bot) };
  if (!legs) return undefined;
  // Both functions take the same arguments. The free margin limits profit too: with 40 free and 55
  // of funding fees left, either choice gives "40"; with 12 of fees left, profit gives "12".
  const maxOf = what === 'margin' ? queryFSAMaxMarginWithDrawn : queryMaxProfitWithDrawn;
  return {
    type: what,
    isOneWay: what === 'profit',
    askMost: () => defer(() => of(maxOf(legs, swapPriceOf(legs)))),
  };
};
