import { useId, useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import type { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import {
  canLockProfit,
  convertExitValue,
  type Exit,
  type ExitMode,
  exitPriceOf,
  type PositionToExit,
  isExitSet,
  isLockingProfit,
} from '@/futures/exits/exit';
import { exitModes } from '@/futures/exits/exitModes';
import { type ExitUnitName, exitUnitNames, exitUnits } from '@/futures/exits/exitUnits';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type AppPreferences, SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { accessoryOf, ExitAccessory } from './KeyboardAccessory';
import { useDistanceText } from './useDistanceText';

export interface ExitProps {
  exit: Exit;
  positionToExit: PositionToExit;
  onChange: (typed: Partial<Exit>) => void;
  /** The exit applies to a position of either side, so it can only be set as a return: a price would suit only one side. */
  isForBothSides?: boolean;
}

interface UnitChoice {
  /** Stored as the user's preference. */
  preference: AppPreferences['tpInputMode'];
  label: Record<ExitMode, PlainMessageId>;
}

const sameLabel = (label: PlainMessageId): UnitChoice['label'] => ({ tp: label, sl: label });

/** Menu of units. Trailing exits have a checkbox instead. */
const unitChoices: Record<ExitUnitName, UnitChoice | undefined> = {
  price: { preference: 'price', label: sameLabel('word_price') },
  percent: { preference: 'percent', label: sameLabel('exits_by_percent') },
  amount: { preference: 'pnl', label: { tp: 'exits_by_profit', sl: 'exits_by_loss' } },
  trailing: undefined,
};

/** Changes the sign. Users enter the profit to lock in as a positive amount, but it is stored as a negative loss. */
const negated = (value: string) => (value.startsWith('-') ? value.slice(1) : value && `-${value}`);

/** The level at which a position closes: a price, a return on the margin, or a profit or loss amount. */
export const ExitInput = ({
  exit,
  positionToExit,
  onChange,
  isForBothSides = false,
  label,
  isError,
  explained,
}: ExitProps & { label: string; isError: boolean; explained?: ReturnType<typeof describedByError> }) => {
  const st = useStr();
  const num = useNum();
  const { takesProfit, preferences } = exitModes[exit.mode];
  const storedPreference = useAppPreferences(preferences.unit);
  // The user has selected "lock" in the menu, but not entered an amount yet.
  const [isLockChosen, chooseLock] = useState(false);
  const isLock = isLockingProfit(exit) || (isLockChosen && !isExitSet(exit));
  const storedUnit = exitUnitNames.find(
    (unit) => storedPreference && unitChoices[unit]?.preference === storedPreference,
  );
  const by = isForBothSides ? 'percent' : isLock ? 'amount' : (storedUnit ?? 'price');
  const { minProfitToLock, coin, userProfitOf } = positionToExit;
  const displayedValue = convertExitValue(exit, by, positionToExit);
  const price = exitPriceOf(exit, positionToExit);
  const distance = useDistanceText()(exit, positionToExit);
  /** Shown beside the value: for a price, its distance from the current one; for other units, the resulting price. */
  const estimate = () => {
    if (isForBothSides || !Number(price)) return undefined;
    return exitUnits[by].isPrice ? distance : num(price, { coin: positionToExit.symbol.quoteDisplay });
  };
  const isLockAvailable = canLockProfit(positionToExit);
  /** Lets a stop-loss lock in a part of the profit. Disabled until the profit reaches `minProfitToLock`. */
  const lockOption = !takesProfit &&
    minProfitToLock && {
      value: 'lock' as const,
      label: st('exits_by_lock'),
      detail: isLockAvailable
        ? undefined
        : st('exits_lock_from', {
            amount: `${num(userProfitOf?.(minProfitToLock) ?? minProfitToLock, { precision: exitUnits.amount.decimals(positionToExit), rounding: 'ceil' })} ${coin}`,
          }),
      disabled: !isLockAvailable,
    };
  // Links the field to `ExitAccessory`: on iOS, a bar above the keyboard with a button that inserts the latest price. Unique, as
  // the same fields can be in a sheet above the form.
  const accessoryId = `${accessoryOf[exit.mode]}${useId()}`;
  const field = (
    <TradeInputV2
      label={label}
      inputAccessoryViewID={accessoryId}
      value={isLock ? negated(displayedValue) : displayedValue}
      onTextChanged={(value) => onChange({ by, value: isLock ? negated(value) : value })}
      precision={exitUnits[by].decimals(positionToExit)}
      estimate={estimate()}
      isError={isError}
      {...explained}
      suffix={
        isForBothSides ? (
          '%'
        ) : (
          <SimpleDropDownSelector
            label={st('exits_by')}
            value={isLock ? 'lock' : by}
            options={[
              ...exitUnitNames.flatMap((value) => {
                const choice = unitChoices[value];
                return choice ? { value, label: st(choice.label[exit.mode]) } : [];
              }),
              ...(lockOption ? [lockOption] : []),
            ]}
            onSelect={(next) => {
              chooseLock(next === 'lock');
              // The amount is cleared, as a maximum loss is no locked-in profit, and vice versa.
              if (isLock !== (next === 'lock'))
                onChange({ by: next === 'lock' ? 'amount' : next, value: '' });
              // The exit keeps its unit until the user types: `displayedValue` is its value in the selected one.
              if (next !== 'lock') SetAppPreferences(preferences.unit, unitChoices[next]?.preference);
            }}
          />
        )
      }
    />
  );
  return (
    <>
      {field}
      <ExitAccessory
        nativeID={accessoryId}
        positionToExit={positionToExit}
        onPrice={
          isForBothSides
            ? undefined
            : (latest) =>
                onChange({
                  by: 'price',
                  value: new SafeDecimal(latest).toFixed(positionToExit.symbol.precision),
                })
        }
      />
    </>
  );
};
