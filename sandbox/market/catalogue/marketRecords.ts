// Creates the records of simulated pairs.

import { day } from '../../core/spans';
import { tiersOf } from '../../exchange/futures/tiers';
import { formatMoney } from '../../exchange/money';
import type { Market } from '../market';
import type { Pair } from '../pairs';

/** The only pair with an announced delisting. */
const delistedSymbol = 'ETH3M/USDT';
const month = 30 * day;

const toDecimalText = (value: number) => value.toFixed(12).replace(/\.?0+$/, '');

/** Coin-margined prices are shown inverted, with the decimals of the coin's price in USDT. */
const displayedDecimalsOf = (pair: Pair, market: Market) =>
  (pair.kind === 'coinMargined' && market.find(`${pair.quote}/USDT`)?.decimals) || pair.decimals;

/** Pairs in the format of the market lists. `off_at` is the announced time of a delisting. */
export const marketRecords = (market: Market, startTime: number, kinds: Pair['kind'][]) =>
  market.pairs
    .filter(({ kind }) => kinds.includes(kind))
    .map((pair) => {
      // `middle` is the pair's average price.
      const { symbol, base, quote, kind, tags, middle, decimals, amountDecimals, listedAt } = pair;
      // USDT and the demo money have no such pair, and are worth 1 USDT.
      const quotePriceInUsdt = market.find(`${quote}/USDT`)?.middle ?? 1;
      const costDecimals = quotePriceInUsdt === 1 ? 4 : 8;
      // Orders must be worth between 5 and 2 million USDT.
      const minCost = Number((5 / quotePriceInUsdt).toFixed(costDecimals));
      const cost = { min: toDecimalText(minCost), max: toDecimalText(Math.round(2e6 / quotePriceInUsdt)) };
      const amount = {
        min: toDecimalText(10 ** -amountDecimals),
        max: toDecimalText(Math.ceil(2e6 / quotePriceInUsdt / middle)),
      };
      const isPerpetual = kind === 'perpetual' || kind === 'coinMargined';
      return {
        symbol,
        base,
        quote,
        // VAVERU is the demo money.
        display_name: `${base.replace('.PERP', '')}/${quote === 'VAVERU' ? 'VUSD' : quote}`,
        price_precision: displayedDecimalsOf(pair, market),
        amount_precision: amountDecimals,
        cost_precision: costDecimals,
        limits: {
          price: { min: toDecimalText(10 ** -decimals), max: toDecimalText(Math.ceil(middle * 100)) },
          amount,
          cost,
          // `spending` limits the value of an order, `dumping` the amount of a market order.
          spending: cost,
          dumping: amount,
        },
        tags,
        online_at: listedAt,
        ...(symbol === delistedSymbol && { off_at: startTime + month }),
        ...(isPerpetual && {
          // Fractions: how far a limit price may be beyond the market price, and how far a market order may move it.
          max_impact_limit: '0.1',
          max_impact_market: '0.05',
          // The liquidation fee equals the maintenance margin of the smallest positions.
          liquidation_fee_rate: formatMoney(tiersOf(pair)[0]?.rate ?? 0n),
        }),
      };
    });
