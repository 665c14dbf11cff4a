import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type LeverageConfig, queryLeverageSupportedConfig } from '@/trade_api/bots/botQuestions';
import { ExchangeID } from '@/trade_api/markets/marketSupport';
import { type GridForm, openingPrice } from '../grid/gridForm';
import { checkCommonParamsByLocal } from '../grid/request';
import { getPerGridValume } from '../grid/volume';
import { invalidForm } from '../invalidForm';
import { isPositive } from '../isPositive';
import { calculateLiquidationPrice } from './liquidationPrice';

// Spot grids that trade with borrowed money beside the user's own.

const leverageConfig = (market: string): Question<LeverageConfig> => ({
  key: ['botLeverages', market],
  ask: () => queryLeverageSupportedConfig(market),
  freshFor: 3_600_000,
});

/** The leverages that a pair allows: nothing until they are known, none for a pair that can't borrow. */
export const useLeverageRates = (
  base: string,
  quote: string,
  market: string = ExchangeID.VIZEDIR2,
): readonly number[] | undefined => {
  const { data, isError } = useQuery(leverageConfig(market));
  if (isError) return [];
  return data && (data[`${base}_${quote}`]?.leverage_ratios ?? []);
};

export interface LoanGridForm extends GridForm {
  leverageRate: Numeric;
  /** The user's own money, in the coin that is earned. */
  earnInvest: string;
  liquidationBar?: Numeric;
  /** `invest` is the user's own money, under which the bot borrows the other coin; else it is all that the bot trades with. */
  isMargin?: boolean;
}

export const loanGridLiquidationPrice = (form: LoanGridForm): string | undefined => {
  const { symbol, earnCoin, trend, liquidationBar, isMargin } = form;
  const price = openingPrice(form);
  const [invest, leverage] = [new SafeDecimal(form.invest), new SafeDecimal(form.leverageRate)];
  if (!isPositive(price) || !isPositive(leverage)) return undefined;
  const isBase = earnCoin === symbol.base;
  const loan = isBase ? invest.times(price).times(leverage) : invest.div(price).times(leverage);
  // Borrowed is the other coin under a margin, else a part of the same.
  const traded = isMargin ? loan : invest;
  const isTradedBase = isMargin ? !isBase : isBase;
  const funds = { base: isTradedBase ? traded : 0, quote: isTradedBase ? 0 : traded, price };
  return calculateLiquidationPrice(form, {
    price,
    perVolume: getPerGridValume(form, funds),
    borrowed: isMargin ? loan : invest.minus(invest.div(leverage)),
    trend,
    liquidationBar,
    baseMargin: isMargin && isBase ? invest : 0,
    quoteMargin: isMargin && !isBase ? invest : 0,
  });
};

/** The request that starts a loan or leverage grid; it throws what is wrong with the form. */
export const getCreateOrderRequest = (form: LoanGridForm) => {
  const common = checkCommonParamsByLocal(form);
  const { symbol, trend, top, bottom, earnInvest } = form;
  const price = new SafeDecimal(openingPrice(form));
  const isOutside =
    (trend === GridFuturesTrend.long && price.greaterThanOrEqualTo(top)) ||
    (trend === GridFuturesTrend.short && price.lessThanOrEqualTo(bottom));
  if (isOutside)
    throw invalidForm(
      $st(
        Number(form.triggerPrice)
          ? 'grid_error_triggle_price_not_in_range'
          : 'grid_error_current_price_not_in_range',
      ),
    );
  const isBase = form.earnCoin === symbol.base;
  const invested = NumberCommonUtils.formatterDecimalToStr(
    earnInvest,
    isBase ? symbol.amount : symbol.precision,
  );
  return {
    ...common,
    leverage: new SafeDecimal(form.leverageRate).toFixed(),
    base_total_investment: isBase ? invested : '0',
    quote_total_investment: isBase ? '0' : invested,
  };
};
