import { useState } from 'react';
import { View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { useBusy } from '@/component/change/busy';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type Exit, type ExitMode, type Guarded, isSet, problemOf } from '../../exits/exit';
import { ExitFields, type ExitFieldsProps } from './ExitFields';
import { ExitRow } from './ExitRow';

interface Props extends Pick<ExitFieldsProps, 'How' | 'hasQuantity'> {
  title?: string;
  guarded: Guarded;
  /** What the fields begin with. */
  begin?: readonly Exit[];
  /** What is set already, to be changed or taken away one by one. */
  known?: readonly Exit[];
  onCancel?: (exit: Exit) => void;
  /** What takes one change at a time. */
  thing: string;
  /** Takes what was changed, and tells which modes are set now. */
  onSend: (exits: Exit[]) => Promise<readonly ExitMode[]>;
  onDone: () => void;
}

const modes = ['tp', 'sl'] as const;
const empty = {
  tp: { mode: 'tp', by: 'price', value: '' },
  sl: { mode: 'sl', by: 'price', value: '' },
} as const;

/** Sets, changes and takes back what closes a position, whichever kind it is of. */
export const ExitForm = (props: Props) => {
  const { title, guarded, begin = [], known = [], onCancel, thing, onSend, onDone, ...fields } = props;
  const { $st, $num } = useTranslators();
  const isBusy = useBusy(thing);
  const [first] = useState(() => ({
    ...empty,
    ...Object.fromEntries(begin.map((exit) => [exit.mode, exit])),
  }));
  const [exits, setExits] = useState<Record<ExitMode, Exit>>(first);
  // What was empty and is so again is no change.
  const changed = modes.filter(
    (mode) => exits[mode] !== first[mode] && (isSet(exits[mode]) || isSet(first[mode])),
  );
  const { symbol, openedAt, prices } = guarded;
  const price = (value?: Numeric) =>
    Number(value) ? $num(value ?? 0, { precision: symbol.precision, subscriptZeros: true }) : '--';

  const send = async () => {
    const set = await onSend(changed.map((mode) => exits[mode]));
    if (changed.every((mode) => set.includes(mode))) return onDone();
    // The next try must not set again what is set already.
    setExits((last) => ({ ...last, ...Object.fromEntries(set.map((mode) => [mode, first[mode]])) }));
  };

  return (
    <SheetFrame
      title={title ?? $st('exits_title')}
      onClose={onDone}
      actions={[
        {
          text: $st('exits_set'),
          onPress: () => void send(),
          loading: isBusy,
          disabled:
            !changed.length ||
            !Number(prices.LASTPRICE) ||
            changed.some((mode) => problemOf(exits[mode], guarded) !== undefined),
        },
      ]}
    >
      <View style={{ gap: 16 }}>
        {known.map((exit) => (
          <ExitRow
            key={exit.id}
            exit={exit}
            guarded={guarded}
            onEdit={() => setExits((last) => ({ ...last, [exit.mode]: exit }))}
            onCancel={() => onCancel?.(exit)}
          />
        ))}
        <View>
          <ParamsList
            data={[
              { title: $st('position_avg_price'), value: price(openedAt) },
              { title: $st('exits_current'), value: price(prices.LASTPRICE) },
            ]}
          />
        </View>
        {modes.map((mode) => (
          <ExitFields
            key={mode}
            exit={exits[mode]}
            guarded={guarded}
            onChange={(typed) => setExits((last) => ({ ...last, [mode]: { ...last[mode], ...typed } }))}
            {...fields}
          />
        ))}
      </View>
    </SheetFrame>
  );
};
