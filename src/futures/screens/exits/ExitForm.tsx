import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { useChoice } from '@/component/form/FormScope';
import { TypedTexts } from '@/component/form/useTypedText';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type Exit, type ExitMode, type Exits, isExitSet, noExits } from '@/futures/exits/exit';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { withLimit } from '@/futures/exits/exitValues';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import { priceFormat } from '@/market/pair/priceFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { ExitFields, type ExitFieldsProps } from './ExitFields';
import { ExitRow } from './ExitRow';
import { useExitSender } from './useExitSender';

/** Result of sending changed exits. */
export interface SendResult {
  /** Modes of the sent exits that were accepted. The form closes if all were. */
  acceptedModes: readonly ExitMode[];
  /** The exit to change has fired or was cancelled meanwhile. The user has been informed. */
  isGone?: boolean;
}

interface Props extends Pick<ExitFieldsProps, 'ExitOptions' | 'hasQuantity' | 'isForBothSides'> {
  title?: string;
  positionToExit: PositionToExit;
  /** Initial values of the fields. */
  initialExits?: Exits;
  /** Listed above the fields. Each can be edited in the fields, or cancelled. */
  existingExits?: readonly Exit[];
  onCancel?: (exit: Exit) => void;
  /** Shown below the prices. */
  note?: ReactNode;
  /** The position isn't open yet, so it has no average price. */
  isToOpen?: boolean;
  /** Allows one change at a time. */
  lockKey: string;
  /** Receives only the changed exits. */
  onSend: (exits: Exit[]) => Promise<SendResult>;
  onDone: () => void;
}

const modes = ['tp', 'sl'] as const;

/** Sets, changes and cancels the exits (take-profit and stop-loss) of a manual or one-click position. */
export const ExitForm = (props: Props) => {
  const {
    title,
    positionToExit,
    initialExits = noExits,
    existingExits = [],
    onCancel,
    note,
    ...others
  } = props;
  const { isToOpen = false, lockKey, onSend, onDone, ...fields } = others;
  const st = useStr();
  const num = useNum();
  const isBusy = useBusy(lockKey);
  // Recommended values may load late: fields that the user hasn't changed follow them.
  const initial: Record<ExitMode, Exit> = { tp: initialExits[0], sl: initialExits[1] };
  // Only the exits that the user has changed. If another device changes an exit meanwhile, the form starts again with the new record.
  // `useChoice` keeps the entered values.
  const [enteredExits, setEnteredExits] = useChoice<Partial<typeof initial>>('exits', {});
  const sendExits = useExitSender(onSend, [enteredExits.tp, enteredExits.sl], existingExits);
  const displayedExits = {
    tp: withLimit(enteredExits.tp ?? initial.tp, positionToExit),
    sl: withLimit(enteredExits.sl ?? initial.sl, positionToExit),
  };
  const changedModes = modes.filter((mode) => enteredExits[mode]);
  // A field that was empty and is empty again is unchanged.
  const modesToSend = changedModes.filter(
    (mode) => isExitSet(displayedExits[mode]) || isExitSet(initial[mode]),
  );
  const { symbol, entryPrice, latest, prices, liquidation } = positionToExit;
  const liquidationText = useLiquidationText(symbol);
  const price = (value?: Numeric) => (Number(value) ? num(value ?? 0, priceFormat(symbol)) : '--');

  const send = async () => {
    const exitsToSend = modesToSend.map((mode) => displayedExits[mode]);
    const { acceptedModes } = await sendExits(exitsToSend);
    if (modesToSend.every((mode) => acceptedModes.includes(mode))) return onDone();
    // The next attempt must not send the accepted exits again.
    setEnteredExits((last) => ({
      ...last,
      ...Object.fromEntries(acceptedModes.map((mode) => [mode, undefined])),
    }));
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
            !modesToSend.length ||
            // The market price, or the price at which a pending order opens: exits are checked against it.
            !Number(prices.LASTPRICE) ||
            // Includes invalid input that wouldn't be sent, such as a typed 0.
            changedModes.some((mode) => exitProblemOf(displayedExits[mode], positionToExit) !== undefined),
        },
      ]}
    >
      <View style={{ gap: 16 }}>
        {existingExits.map((exit) => (
          <ExitRow
            key={exit.id}
            exit={exit}
            positionToExit={positionToExit}
            isToOpen={isToOpen}
            isLocked={isBusy}
            onEdit={() => {
              const isLimitAtTrigger = Number(exit.limit) === Number(exit.value);
              setEnteredExits((last) => ({ ...last, [exit.mode]: { ...exit, isLimitAtTrigger } }));
            }}
            onCancel={() => onCancel?.(exit)}
          />
        ))}
        <View>
          <ParamsList
            data={[
              { title: st(isToOpen ? 'exits_opens_at' : 'position_avg_price'), value: price(entryPrice) },
              { title: st('exits_current'), value: price(latest) },
              // Long and short positions have different liquidation prices.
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
        {note}
        {/* `undefined` keeps the fields from restoring typed texts when the form is mounted again. `enteredExits` restores them
            already, and the fields could mix up both exits, as they find their texts by their labels, which are the same. */}
        <TypedTexts value={undefined}>
          {modes.map((mode) => (
            <ExitFields
              key={mode}
              exit={displayedExits[mode]}
              positionToExit={positionToExit}
              onChange={(part) =>
                setEnteredExits((last) => ({
                  ...last,
                  [mode]: { ...(last[mode] ?? initial[mode]), ...part },
                }))
              }
              {...fields}
            />
          ))}
        </TypedTexts>
      </View>
    </SheetFrame>
  );
};
