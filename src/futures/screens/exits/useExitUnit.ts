import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { type Exit, type ExitMode, isExitSet, isLockingProfit } from '@/futures/exits/exit';
import { exitModes } from '@/futures/exits/exitModes';
import { type ExitUnitName, exitUnitNames, exitUnits } from '@/futures/exits/exitUnits';
import { canLockProfit, type PositionToExit } from '@/futures/exits/PositionToExit';
import { type AppPreferences, SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';

// The user enters a take-profit or stop-loss as a price, a return on the margin, or an amount of money. A stop-loss usually limits
// the loss. If the position has a profit, the user can also "lock in" a part of it: the stop-loss then closes the position when its
// profit has fallen to this amount.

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

interface Options {
  onChange: (typed: Partial<Exit>) => void;
  /** The exit applies to a position of either side. It is then always a return, and there is no menu. */
  isForBothSides: boolean;
}

/** The unit in which a field displays an exit, and the menu that changes it. */
export const useExitUnit = (
  exit: Exit,
  positionToExit: PositionToExit,
  { onChange, isForBothSides }: Options,
) => {
  const st = useStr();
  const num = useNum();
  const { takesProfit, preferences } = exitModes[exit.mode];
  const storedPreference = useAppPreferences(preferences.unit);
  // The menu entry "lock" is selected. Only needed until the user has entered an amount, as `exit` then shows it.
  const [isLockSelected, setLockSelected] = useState(false);
  const isProfitLock = isLockingProfit(exit) || (isLockSelected && !isExitSet(exit));
  const unitToDisplay = (): ExitUnitName => {
    if (isForBothSides) return 'percent';
    if (isProfitLock) return 'amount';
    const storedUnit = exitUnitNames.find(
      (unit) => storedPreference && unitChoices[unit]?.preference === storedPreference,
    );
    return storedUnit ?? 'price';
  };
  const displayedUnit = unitToDisplay();

  /** The menu entry "lock". Disabled until the profit reaches `minProfitToLock`. */
  const getLockOptions = () => {
    const { minProfitToLock, coin, userProfitOf } = positionToExit;
    if (takesProfit || !minProfitToLock) return [];
    const option = { value: 'lock' as const, label: st('exits_by_lock') };
    if (canLockProfit(positionToExit)) return [option];
    // The leader of a copied position gets a share of the profit, so the user's part of it is displayed.
    const userProfit = userProfitOf ? userProfitOf(minProfitToLock) : minProfitToLock;
    const requiredProfit = num(userProfit, {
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
  const getMenu = () => ({
    value: isProfitLock ? ('lock' as const) : displayedUnit,
    options: [
      ...exitUnitNames.flatMap((value) => {
        const choice = unitChoices[value];
        return choice ? { value, label: st(choice.label[exit.mode]) } : [];
      }),
      ...getLockOptions(),
    ],
    onSelect: selectUnit,
  });
  return {
    /** Can differ from the unit of `exit`, which only changes when the user types. Convert the value for display. */
    displayedUnit,
    /** The value is the profit that a stop-loss locks in. */
    isProfitLock,
    unitMenu: isForBothSides ? undefined : getMenu(),
  };
};
