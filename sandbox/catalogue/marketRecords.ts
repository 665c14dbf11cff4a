/*
 * Turns the market's pairs into the records of the market lists, with their names, precisions,
 * limits and tags. Cost limits start as dollar amounts and are converted to the quote coin through
 * its USDT price; the largest amount then follows from the pair's own middle price. Limits leave
 * as decimal strings, and perpetual pairs, coin-margined ones included, get extra fields for
 * impact and liquidation.
 */
import { day } from '../core/spans';
import { tiersOf } from '../exchange/futures/tiers';
import { formatMoney } from '../exchange/money';
import type { Market } from '../market/market';
import type { Pair } from '../market/pairs';

/** The only pair with an announced delisting. */
const delistedSymbol = 'ETH3M/USDT';
const month = 30 * day;

/**
 * Avoids the exponent that `String` gives small numbers: 1e-8 becomes "0.00000001". The twelve
 * fixed decimals also protect the zeros of whole numbers, so 100 stays "100". Anything that rounds
 * to zero at twelve decimals becomes "0".
 */
const text = (value: number) => value.toFixed(12).replace(/\.?0+$/, '');

/** Coin-margined prices are shown inverted, with the decimals of the coin's price in USDT. */
const shownDecimals = (pair: Pair, market: Market) =>
  (pair.kind === 'coinMargined' && market.find(`${pair.quote}/USDT`)?.decimals) || pair.decimals;

/** Pairs in the format of the market lists. */
export const marketRecords = (market: Market, startTime: number, kinds: Pair['kind'][]) =>
  market.pairs
    .filter(({ kind }) => kinds.includes(kind))
    .map((pair) => {
      const { symbol, base, quote, kind, tags, middle, decimals, amountDecimals, listedAt } = pair;
      // A quote coin without a USDT pair counts as one dollar.
      const dollarsOfQuote = market.find(`${quote}/USDT`)?.middle ?? 1;
      const costDecimals = dollarsOfQuote === 1 ? 4 : 8;
      // Five dollars in the quote coin. At 50000 dollars per coin this is 0.0001 and the maximum
      // below is 40; eight decimals keep such small minimums from being rounded too coarsely.
      const minCost = Number((5 / dollarsOfQuote).toFixed(costDecimals));
      const cost = { min: text(minCost), max: text(Math.round(2e6 / dollarsOfQuote)) };
      const amount = {
        min: text(10 ** -amountDecimals),
        max: text(Math.ceil(2e6 / dollarsOfQuote / middle)),
      };
      const isPerpetual = kind === 'perpetual' || kind === 'coinMargined';
      return {
        symbol,
        base,
        quote,
        display_name: `${base.replace('.PERP', '')}/${quote === 'VAVERU' ? 'VUSD' : quote}`,
        price_precision: shownDecimals(pair, market),
        amount_precision: amountDecimals,
        cost_precision: costDecimals,
        limits: {
          price: { min: text(10 ** -decimals), max: text(Math.ceil(middle * 100)) },
          amount,
          cost,
          spending: cost,
          dumping: amount,
        },
        tags,
        online_at: listedAt,
        ...(symbol === delistedSymbol && { off_at: startTime + month }),
        ...(isPerpetual && {
          max_impact_limit: '0.1',
          max_impact_market: '0.05',
          // The liquidation fee equals the maintenance margin of the smallest positions.
          liquidation_fee_rate: formatMoney(tiersOf(pair)[0]?.rate ?? 0n),
        }),
      };
    });
