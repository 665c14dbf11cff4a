import { useId } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import type { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { Exit } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';
import { convertExitValue, exitPriceOf } from '@/futures/exits/exitValues';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { accessoryOf, ExitAccessory } from './KeyboardAccessory';
import { useDistanceText } from './useDistanceText';
import { useExitUnit } from './useExitUnit';

export interface ExitProps {
  exit: Exit;
  positionToExit: PositionToExit;
  onChange: (typed: Partial<Exit>) => void;
  /** The exit applies to a position of either side, so it can only be set as a return: a price would suit only one side. */
  isForBothSides?: boolean;
}

/**
 * Changes the sign. A stop-loss can lock in a part of the position's profit. Users enter this as a positive amount, but it is
 * stored as a negative loss.
 */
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
  const { displayedUnit, isProfitLock, unitMenu } = useExitUnit(exit, positionToExit, {
    onChange,
    isForBothSides,
  });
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
      suffix={unitMenu ? <SimpleDropDownSelector label={st('exits_by')} {...unitMenu} /> : '%'}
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
