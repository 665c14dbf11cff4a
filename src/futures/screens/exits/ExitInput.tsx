import { useId, useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import type { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { type Exit, type ExitMode, isExitSet, isLockingProfit } from '@/futures/exits/exit';
import { exitModes } from '@/futures/exits/exitModes';
import { type ExitUnitName, exitUnitNames, exitUnits } from '@/futures/exits/exitUnits';
import { convertExitValue, exitPriceOf } from '@/futures/exits/exitValues';
import { canLockProfit, type PositionToExit } from '@/futures/exits/PositionToExit';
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

// A stop-loss usually limits the loss. If the position has a profit, the user can also "lock in" a part of it: the stop-loss then
// closes the position when its profit has fallen to this amount.

/** Changes the sign. Users enter the profit to lock in as a positive amount, but it is stored as a negative loss. */
const negated = (value: string) => {
  if (value === '') return '';
  return value.startsWith('-') ? value.slice(1) : `-${value}`;
};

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
  // The menu entry "lock" is selected. Only needed until the user has entered an amount, as `exit` then shows it.
  const [isLockSelected, setLockSelected] = useState(false);
  const isProfitLock = isLockingProfit(exit) || (isLockSelected && !isExitSet(exit));
  const storedUnit = exitUnitNames.find(
    (unit) => storedPreference && unitChoices[unit]?.preference === storedPreference,
  );
  const unitToDisplay = () => {
    if (isForBothSides) return 'percent';
    return isProfitLock ? 'amount' : (storedUnit ?? 'price');
  };
  /** Can differ from the unit of `exit`, which only changes when the user types. The value is converted for display. */
  const displayedUnit = unitToDisplay();
  const { minProfitToLock, coin, userProfitOf } = positionToExit;
  const displayedValue = convertExitValue(exit, displayedUnit, positionToExit);
  const price = exitPriceOf(exit, positionToExit);
  const distance = useDistanceText()(exit, positionToExit);
  /** Shown beside the value: for a price, its distance from the current one; for other units, the resulting price. */
  const estimate = () => {
    if (isForBothSides || !Number(price)) return undefined;
    return exitUnits[displayedUnit].isPrice
      ? distance
      : num(price, { coin: positionToExit.symbol.quoteDisplay });
  };
  /** The menu entry "lock". Disabled until the profit reaches `minProfitToLock`. */
  const getLockOptions = () => {
    if (takesProfit || !minProfitToLock) return [];
    const option = { value: 'lock' as const, label: st('exits_by_lock') };
    if (canLockProfit(positionToExit)) return [option];
    const requiredProfit = num(userProfitOf?.(minProfitToLock) ?? minProfitToLock, {
      precision: exitUnits.amount.decimals(positionToExit),
      rounding: 'ceil',
    });
    const detail = st('exits_lock_from', { amount: `${requiredProfit} ${coin}` });
    return [{ ...option, detail, disabled: true }];
  };
  const selectUnit = (next: ExitUnitName | 'lock') => {
    const isLockNext = next === 'lock';
    setLockSelected(isLockNext);
    // The amount is cleared, as a maximum loss is no locked-in profit, and vice versa.
    if (isProfitLock !== isLockNext) onChange({ by: isLockNext ? 'amount' : next, value: '' });
    // The preference also selects the displayed unit.
    if (!isLockNext) SetAppPreferences(preferences.unit, unitChoices[next]?.preference);
  };
  // Links the field to `ExitAccessory`: on iOS, a bar above the keyboard with a button that inserts the latest price. Unique, as
  // the same fields can be in a sheet above the form.
  const accessoryId = `${accessoryOf[exit.mode]}${useId()}`;
  const field = (
    <TradeInputV2
      label={label}
      inputAccessoryViewID={accessoryId}
      value={isProfitLock ? negated(displayedValue) : displayedValue}
      onTextChanged={(value) => onChange({ by: displayedUnit, value: isProfitLock ? negated(value) : value })}
      precision={exitUnits[displayedUnit].decimals(positionToExit)}
      estimate={estimate()}
      isError={isError}
      {...explained}
      suffix={
        isForBothSides ? (
          '%'
        ) : (
          <SimpleDropDownSelector
            label={st('exits_by')}
            value={isProfitLock ? 'lock' : displayedUnit}
            options={[
              ...exitUnitNames.flatMap((value) => {
                const choice = unitChoices[value];
                return choice ? { value, label: st(choice.label[exit.mode]) } : [];
              }),
              ...getLockOptions(),
            ]}
            onSelect={selectUnit}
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
