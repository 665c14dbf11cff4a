import { useState } from 'react';
import { currentForm } from '@/base/route/currentForm';
import { useStr } from '@/base/texts/translate';
import type { CopyChoice } from '@/bot/copy/copyRequest';
import { copyStopProblem } from '@/bot/copy/copyStopProblem';
import { leaderStopProblem } from '@/bot/copy/leaderStopProblem';
import { startCopy } from '@/bot/copy/startCopy';
import { listingOf } from '@/bot/list/listings';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { investProblem } from '@/bot/screens/create/components/investProblem';
import { openCreatedBot } from '@/bot/screens/create/openCreatedBot';
import { coinName } from '@/market/pair/coinName';
import { useHasPrice } from '@/market/ticker/latestPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { ownSettingsOpener } from './ownSettings';

interface Context {
  /** Balance in the bot's coin. Undefined for guests and while loading. */
  available?: Numeric;
  /** Limits of the investment. Undefined while unknown, or if there are none. */
  min?: Numeric;
  max?: Numeric;
  /** The bot is that of a lead trader, whose running strategies haven't been loaded. */
  areStrategiesMissing: boolean;
  reloadStrategies: () => Promise<unknown>;
}

/** Validates the form for copying a published bot. `copy` starts the copy, and shows the first error if there is one. */
export const useCopySubmission = (bot: PublishedBot, choice: CopyChoice, context: Context) => {
  const { available, min, max, areStrategiesMissing, reloadStrategies } = context;
  const st = useStr();
  const { type, order, precision } = bot;
  const [isSubmitted, setSubmitted] = useState(false);
  // Subscribes to the price, as `leaderStopProblem` requires it when the copy starts.
  useHasPrice(order);

  const limits = { min, max, coin: coinName(bot.coin), precision };
  /** Error of the investment. After the submission, an empty field is one, too. */
  const amountProblemOf = ({ amount }: CopyChoice, submission: { isSubmitted: boolean }) =>
    investProblem(amount, { ...limits, available, ...submission });
  /** Error of the amount for each strategy of a trader, if the user has fixed one. It can't exceed the whole investment. */
  const onceAmountProblemOf = ({ amount, onceAmount }: CopyChoice, submission: { isSubmitted: boolean }) =>
    onceAmount === undefined
      ? undefined
      : investProblem(onceAmount, { ...limits, max: amount, ...submission });

  /** First error of a copy that would start at this price. */
  const problemOf = (selection: CopyChoice & { price?: string }) => {
    const amountProblem =
      amountProblemOf(selection, { isSubmitted: true }) ??
      onceAmountProblemOf(selection, { isSubmitted: true });
    if (amountProblem !== undefined) return amountProblem;
    if (areStrategiesMissing) return st('copy_running_unknown');
    const stopUnit = listingOf(type)?.copySource === 'trader' ? 'amount' : 'percent';
    return (
      copyStopProblem('takeProfit', selection, stopUnit) ??
      copyStopProblem('stopLoss', selection, stopUnit) ??
      leaderStopProblem(order, selection.price)
    );
  };

  const copy = async () => {
    const page = currentForm();
    setSubmitted(true);
    if (areStrategiesMissing) void reloadStrategies();
    const outcome = await startCopy(bot, choice, {
      available,
      setStopLoss: ownSettingsOpener(bot, { amount: choice.amount, opensStopLoss: true }),
      problemOf,
      // `undefined` opens the list of running bots instead of a single one.
      onCreated: () => void openCreatedBot(undefined, page),
    });
    // The response was lost: a second tap in this form could start another copy.
    if (outcome.status === 'unknown') page.leave();
  };

  return {
    copy,
    amountProblem: amountProblemOf(choice, { isSubmitted }),
    onceAmountProblem: onceAmountProblemOf(choice, { isSubmitted }),
  };
};
