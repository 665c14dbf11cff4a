import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Figure } from './BotPresentation';
import { textFigure, unknownText } from './figureTexts';
import { hasYearlyRate, isStartKnown, runningPeriodOf } from './runningPeriod';
import {
  annualizedHandle as leveragedYearlyRateText,
  calculateAnnualized as yearlyRateText,
} from './yearlyRate';

/** Investment and added margin of a leveraged bot. It can't lose more than both, so the displayed yearly loss ends there, too. */
interface Costs {
  totalCost: number;
  extraMargin: number;
}
/** `percent`: return of the bot, 12.5 means 12.5 %. */
type YearlyArguments = [bot: ExchangeOrder, percent: number | undefined, costs?: Costs];

const yearlyFigure = (title: string, ...[bot, percent, costs]: YearlyArguments): Figure => {
  // Without a known start, the rate would be too low, as it would include the time before the trigger price was reached.
  if (percent === undefined || Number.isNaN(percent) || !hasYearlyRate(bot) || !isStartKnown(bot))
    return textFigure(title, undefined);
  const botReturn = { ...runningPeriodOf(bot), percent };
  return textFigure(title, costs ? leveragedYearlyRateText(botReturn, costs) : yearlyRateText(botReturn));
};

/** Yearly rate of a martingale's finished rounds. */
export const yearlyRounds = (...args: YearlyArguments): Figure =>
  yearlyFigure($st('bot_card_yearly'), ...args);

/** Yearly rate of a grid's trades, without price changes of its coins. */
export const yearlyGrid = (...args: YearlyArguments): Figure =>
  yearlyFigure($st('bot_card_yearly_grid'), ...args);

/** Yearly rate of an arbitrage's funding, without price changes of its position. */
export const yearlyFunding = (...args: YearlyArguments): Figure =>
  yearlyFigure($st('bot_card_yearly_funding'), ...args);

/** Yearly rate of the total profit, for bots that show no other one. */
export const yearly = (...args: YearlyArguments): Figure => ({
  ...yearlyFigure($st('bot_card_yearly'), ...args),
  about: 'yearlyReturn',
});

/** Like `yearly`, beside another rate. Returns an empty list while the rate is unknown, which hides the figure. */
export const yearlyTotal = (...args: YearlyArguments): Figure[] => {
  const rate = yearly(...args);
  return rate.value === unknownText ? [] : [{ ...rate, title: $st('bot_card_yearly_total') }];
};
