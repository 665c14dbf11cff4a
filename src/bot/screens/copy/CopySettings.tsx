/*
 * Chooses the settings to show from the listing's copy source and from whether the choice has a
 * leverage. It holds no state: fields display `choice` and send their edits through `onChange`.
 * Trader copies get the follow fields, signal copies the compounding switch, and both get the two
 * stops, though in different units.
 */
import { useStr } from '@/base/texts/translate';
import type { CopyChoice } from '@/bot/copy/copyRequest';
import { copyStopProblem } from '@/bot/copy/copyStopProblem';
import type { Strategy } from '@/bot/copy/runningStrategies';
import { listingOf } from '@/bot/list/listings';
import { stopDecimals } from '@/bot/orders/smartCopy';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { StopField, stopSides } from '@/bot/screens/create/components/StopField';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { FollowFields } from './FollowFields';
import { LeverageRow } from './LeverageRow';

interface Props {
  bot: PublishedBot;
  choice: CopyChoice;
  /**
   * Gets only the changed fields, such as `{ isCompounding }`, so the receiver has to keep the
   * rest of the choice.
   */
  onChange: (part: Partial<CopyChoice>) => void;
  /** Display name of the invested coin. */
  coin: string;
  /** Current strategies of a lead trader. */
  leaderStrategies?: readonly Strategy[];
  /** Error text of the fixed amount per strategy. */
  fixedAmountProblem?: string;
}

/** Further settings for copies of lead traders and signals. Other bots are copied unchanged. */
export const CopySettings = ({
  bot,
  choice,
  onChange,
  coin,
  leaderStrategies,
  fixedAmountProblem,
}: Props) => {
  const st = useStr();
  // Undefined for a type without a listing. Both flags below are then false, which hides
  // everything except a leverage that is set.
  const copySource = listingOf(bot.type)?.copySource;
  const isTraderCopy = copySource === 'trader';
  const hasSignals = copySource === 'signals';
  // A stop of "50" means 50 of the invested coin for a trader copy, but 50% for a signal copy.
  // Unit, precision and validation below all have to follow this value, or the same text would be
  // checked as one thing and labelled as another.
  const stopUnit = isTraderCopy ? 'amount' : 'percent';
  // `leverage` is only set for futures signals.
  const { leverage, takeProfit, stopLoss } = choice;
  // Each `side` is also the name of its field in `choice`, which is why it can index and update
  // it. `problemOf` puts the level it is given over the stored one, so an entry can be checked
  // before it reaches the choice, together with the current amount and the other stop.
  return (
    <>
      {isTraderCopy && (
        <FollowFields
          choice={choice}
          onChange={onChange}
          leaderStrategies={leaderStrategies ?? []}
          coin={coin}
          precision={bot.precision}
          problem={fixedAmountProblem}
        />
      )}
      {leverage !== undefined && (
        <LeverageRow
          bot={bot}
          leverage={leverage}
          onChange={(newLeverage) => onChange({ leverage: newLeverage })}
        />
      )}
      {hasSignals && (
        <SwitchRow
          title={st('copy_compound')}
          value={choice.isCompounding}
          onChange={(isCompounding) => onChange({ isCompounding })}
        />
      )}
      {(isTraderCopy || hasSignals) && (
        <AdvancedSettings isSet={Boolean(takeProfit || stopLoss)}>
          {stopSides.map((side) => (
            <StopField
              key={side}
              side={side}
              unit={stopUnit === 'amount' ? coin : '%'}
              precision={stopUnit === 'amount' ? 2 : stopDecimals}
              invest={stopUnit === 'percent' ? { amount: choice.amount, coin: bot.coin } : undefined}
              value={{ level: choice[side] }}
              onChange={({ level }) => onChange({ [side]: level })}
              problemOf={(level) => copyStopProblem(side, { ...choice, [side]: level }, stopUnit)}
            />
          ))}
        </AdvancedSettings>
      )}
    </>
  );
};
