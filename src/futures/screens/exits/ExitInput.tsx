import { useId, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import type { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import {
  canLock,
  decimalsOf,
  type Exit,
  type Holding,
  isLocking,
  isSet,
  priceOf,
  typedAs,
} from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { accessoryOf, ExitAccessory } from './KeyboardAccessory';
import { useDistanceText } from './useDistanceText';

export interface ExitProps {
  exit: Exit;
  holding: Holding;
  onChange: (typed: Partial<Exit>) => void;
  /** The exit applies to a position of either side, so it can only be set as a return. */
  isForBothSides?: boolean;
}

/** Changes the sign: a locked-in profit is stored as a negative loss. */
const negated = (value: string) => (value.startsWith('-') ? value.slice(1) : value && `-${value}`);

/** The level at which a position closes: a price, a return on the margin, or a profit or loss amount. */
export const ExitInput = ({
  exit,
  holding,
  onChange,
  isForBothSides = false,
  label,
  isWrong,
  explained,
}: ExitProps & { label: string; isWrong: boolean; explained?: ReturnType<typeof describedByError> }) => {
  const st = useStr();
  const name = exit.mode === 'tp' ? 'tpInputMode' : 'slInputMode';
  const stored = useAppPreferences(name);
  const [isLockChosen, chooseLock] = useState(false);
  const isLock = isLocking(exit) || (isLockChosen && !isSet(exit));
  const storedUnit = stored === 'percent' ? 'percent' : stored === 'pnl' ? 'amount' : 'price';
  const by = isForBothSides ? 'percent' : isLock ? 'amount' : storedUnit;
  const { lockFrom, coin } = holding;
  const decimals = decimalsOf(holding);
  const typed = typedAs(exit, by, holding);
  const price = priceOf(exit, holding);
  const distance = useDistanceText()(exit, holding);
  const estimate = () => {
    if (isForBothSides || !Number(price)) return undefined;
    return exitUnits[by].isPrice ? distance : `${price} ${holding.symbol.quoteDisplay}`;
  };
  const isLockAvailable = canLock(holding);
  const lock = exit.mode === 'sl' &&
    lockFrom && {
      value: 'lock' as const,
      label: st('exits_by_lock'),
      detail: isLockAvailable
        ? undefined
        : st('exits_lock_from', {
            amount: `${lockFrom.toDecimalPlaces(decimals.amount, SafeDecimal.ROUND_UP).toFixed()} ${coin}`,
          }),
      disabled: !isLockAvailable,
    };
  // Unique, as the same fields can be in a sheet above the form.
  const accessory = `${accessoryOf[exit.mode]}${useId()}`;
  const field = (
    <TradeInputV2
      label={label}
      inputAccessoryViewID={accessory}
      value={isLock ? negated(typed) : typed}
      onTextChanged={(value) => onChange({ by, value: isLock ? negated(value) : value })}
      precision={decimals[by]}
      estimate={estimate()}
      isWrong={isWrong}
      {...explained}
      suffix={
        isForBothSides ? (
          '%'
        ) : (
          <SimpleDropDownSelector
            label={st('exits_by')}
            value={isLock ? 'lock' : by}
            options={[
              { value: 'price', label: st('word_price') },
              { value: 'percent', label: st('exits_by_percent') },
              { value: 'amount', label: st(exit.mode === 'tp' ? 'exits_by_profit' : 'exits_by_loss') },
              ...(lock ? [lock] : []),
            ]}
            onSelect={(next) => {
              chooseLock(next === 'lock');
              // The amount is cleared, as a maximum loss is no locked-in profit, and vice versa.
              if (isLock !== (next === 'lock'))
                onChange({ by: next === 'lock' ? 'amount' : next, value: '' });
              if (next !== 'lock') SetAppPreferences(name, next === 'amount' ? 'pnl' : next);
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
        nativeID={accessory}
        holding={holding}
        onPrice={
          isForBothSides
            ? undefined
            : (latest) => onChange({ by: 'price', value: new SafeDecimal(latest).toFixed(decimals.price) })
        }
      />
    </>
  );
};
