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
  /** It guards a position in either direction: only a return means the same in both. */
  isForBothSides?: boolean;
}

/** A kept profit is a loss below 0. */
const turned = (value: string) => (value.startsWith('-') ? value.slice(1) : value && `-${value}`);

/** Where a position is closed: typed as a price, as a return on the margin, or as money won or lost. */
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
  const usual = stored === 'percent' ? 'percent' : stored === 'pnl' ? 'amount' : 'price';
  const by = isForBothSides ? 'percent' : isLock ? 'amount' : usual;
  const { lockFrom, coin } = holding;
  const decimals = decimalsOf(holding);
  const typed = typedAs(exit, by, holding);
  const price = priceOf(exit, holding);
  const distance = useDistanceText()(exit, holding);
  const estimate = () => {
    if (isForBothSides || !Number(price)) return undefined;
    return exitUnits[by].isPrice ? distance : `${price} ${holding.symbol.quoteDisplay}`;
  };
  const isEnough = canLock(holding);
  const lock = exit.mode === 'sl' &&
    lockFrom && {
      value: 'lock' as const,
      label: st('exits_by_lock'),
      detail: isEnough
        ? undefined
        : st('exits_lock_from', {
            amount: `${lockFrom.toDecimalPlaces(decimals.amount, SafeDecimal.ROUND_UP).toFixed()} ${coin}`,
          }),
      disabled: !isEnough,
    };
  // The same fields can stand in a sheet above the form.
  const accessory = `${accessoryOf[exit.mode]}${useId()}`;
  const field = (
    <TradeInputV2
      label={label}
      inputAccessoryViewID={accessory}
      value={isLock ? turned(typed) : typed}
      onTextChanged={(value) => onChange({ by, value: isLock ? turned(value) : value })}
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
              // What limits a loss keeps no profit, and the other way round.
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
