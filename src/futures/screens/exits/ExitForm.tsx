import { useState } from 'react';
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import {
  type Exit,
  type ExitMode,
  type Exits,
  type Holding,
  isSet,
  noExits,
  problemOf,
} from '@/futures/exits/exit';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import { priceFormat } from '@/market/pair/priceFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { ExitFields, type ExitFieldsProps } from './ExitFields';
import { ExitRow } from './ExitRow';

/** What has become of a change. */
export interface Sent {
  /** The modes that are set now. */
  set: readonly ExitMode[];
  /** What was to be changed has fired meanwhile, or was cancelled. The user has been told. */
  isGone?: boolean;
}

interface Props extends Pick<ExitFieldsProps, 'How' | 'hasQuantity' | 'isForBothSides'> {
  title?: string;
  holding: Holding;
  /** What the fields begin with. */
  begin?: Exits;
  /** What is set already, to be changed or taken away one by one. */
  known?: readonly Exit[];
  onCancel?: (exit: Exit) => void;
  /** The position is still to be opened: it has no average price yet. */
  isToOpen?: boolean;
  /** What takes one change at a time. */
  lockKey: string;
  /** Takes what was changed. */
  onSend: (exits: Exit[]) => Promise<Sent>;
  onDone: () => void;
}

const modes = ['tp', 'sl'] as const;

/** Sets, changes and takes back what closes a position, whichever kind it is of. */
export const ExitForm = (props: Props) => {
  const { title, holding, begin = noExits, known = [], onCancel, ...others } = props;
  const { isToOpen = false, lockKey, onSend, onDone, ...fields } = others;
  const st = useStr();
  const num = useNum();
  const isBusy = useBusy(lockKey);
  // What is advised may come late: the fields follow it until they are touched.
  const first: Record<ExitMode, Exit> = { tp: begin[0], sl: begin[1] };
  const [typed, setTyped] = useState<Partial<typeof first>>({});
  const exits = { tp: typed.tp ?? first.tp, sl: typed.sl ?? first.sl };
  const [toldGone, setToldGone] = useState<readonly string[]>([]);
  const touched = modes.filter((mode) => typed[mode]);
  // What was empty and is so again is no change.
  const changed = touched.filter((mode) => isSet(exits[mode]) || isSet(first[mode]));
  const { symbol, openedAt, latest, prices, liquidation } = holding;
  const liquidationText = useLiquidationText(symbol);
  const price = (value?: Numeric) => (Number(value) ? num(value ?? 0, priceFormat(symbol)) : '--');

  /** In the place of one that has gone stands a new one, once the user knows. */
  const isGone = (id: string) => toldGone.includes(id) && known.every((exit) => exit.id !== id);

  const send = async () => {
    const sent = changed.map((mode) => exits[mode]);
    const end = await onSend(sent.map((exit) => (isGone(exit.id ?? '') ? { ...exit, id: undefined } : exit)));
    if (changed.every((mode) => end.set.includes(mode))) return onDone();
    if (end.isGone) setToldGone(sent.flatMap(({ id }) => id ?? []));
    // The next try must not set again what is set already.
    setTyped((last) => ({ ...last, ...Object.fromEntries(end.set.map((mode) => [mode, undefined])) }));
  };

  return (
    <SheetFrame
      title={title ?? st('exits_title')}
      onClose={onDone}
      actions={[
        {
          text: st('exits_set'),
          onPress: () => void send(),
          loading: isBusy,
          disabled:
            !changed.length ||
            !Number(prices.LASTPRICE) ||
            touched.some((mode) => problemOf(exits[mode], holding) !== undefined),
        },
      ]}
    >
      <View style={{ gap: 16 }}>
        {known.map((exit) => (
          <ExitRow
            key={exit.id}
            exit={exit}
            holding={holding}
            onEdit={() => setTyped((last) => ({ ...last, [exit.mode]: exit }))}
            onCancel={() => onCancel?.(exit)}
          />
        ))}
        <View>
          <ParamsList
            data={[
              { title: st(isToOpen ? 'exits_opens_at' : 'position_avg_price'), value: price(openedAt) },
              { title: st('exits_current'), value: price(latest) },
              ...(fields.isForBothSides
                ? []
                : [
                    {
                      title: st('future_grid_liquidation_price'),
                      value: liquidationText({ price: liquidation, latestPrice: latest }),
                    },
                  ]),
            ]}
          />
        </View>
        {modes.map((mode) => (
          <ExitFields
            key={mode}
            exit={exits[mode]}
            holding={holding}
            onChange={(part) =>
              setTyped((last) => ({ ...last, [mode]: { ...(last[mode] ?? first[mode]), ...part } }))
            }
            {...fields}
          />
        ))}
      </View>
    </SheetFrame>
  );
};
