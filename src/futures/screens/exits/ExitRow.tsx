/*
 * Shows one existing exit as a row: its name, its level and size, a warning if the stop lies past
 * the liquidation price, and the edit and cancel buttons. The row changes nothing itself: both
 * buttons only call back to the parent. They are disabled together while either the position or
 * this exit is being changed.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { actionLabel } from '@/component/button/actionLabel';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { Exit } from '@/futures/exits/exit';
import { exitModes } from '@/futures/exits/exitModes';
import { exitPriceOf } from '@/futures/exits/exitValues';
import { isStopPastLiquidation } from '@/futures/exits/liquidationChecks';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import { triggerLockKey } from '@/futures/orders/triggerChanges';
import { useExitText } from './useExitText';

interface Props {
  exit: Exit;
  /** The position that the exit closes, open or planned. */
  positionToExit: PositionToExit;
  /** The exit belongs to an order that isn't filled yet. */
  isToOpen: boolean;
  /** A change of the position is in progress, such as a new exit. */
  isLocked: boolean;
  /**
   * In `ExitForm`, this copies the exit into the fields of its mode, replacing what was entered
   * there. Nothing is sent until the form is submitted.
   */
  onEdit: () => void;
  onCancel: () => void;
}

/** An existing take-profit or stop-loss, with buttons to change and cancel it. One with unknown values can only be cancelled. */
export const ExitRow = ({ exit, positionToExit, isToOpen, isLocked, onEdit, onCancel }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  const { symbol, coin } = positionToExit;
  // The hook returns a formatter, which is applied at once. Both button labels repeat its text, so
  // that screen readers can tell apart several exits with the same name.
  const text = useExitText(symbol, coin)(exit);
  // Exits of manual positions also have locks of their own.
  const isExitBusy = useBusy(triggerLockKey(exit.id ?? ''));
  // `isLocked` covers changes to the whole position, `isExitBusy` only those to this exit, so one
  // busy exit doesn't block the other rows.
  const isBusy = isLocked || isExitBusy;
  // The colour of the name follows the mode, not the result: a stop-loss that locks in a profit
  // still has the loss colour.
  const { title, takesProfit } = exitModes[exit.mode];
  const name = st(title);
  // An exit without a quantity closes everything, which is the whole order if that isn't filled
  // yet.
  const size = exit.quantity
    ? `${num(exit.quantity)} ${symbol.baseDisplay}`
    : st(isToOpen ? 'exits_all_ordered' : 'exits_all');
  return (
    <View style={style.row}>
      <View style={style.texts}>
        <Text style={[style.name, takesProfit ? style.profit : style.loss]}>{name}</Text>
        <Text style={style.description}>{`${text} · ${size}`}</Text>
        {isStopPastLiquidation(exit, positionToExit, exitPriceOf(exit, positionToExit)) && (
          <Text style={style.warning}>{st('one_click_late_stop')}</Text>
        )}
      </View>
      {!exit.isUnclear && (
        <TouchableOpacity
          role="button"
          aria-label={actionLabel(st('exits_edit'), name, text)}
          disabled={isBusy}
          hitSlop={8}
          onPress={onEdit}
          style={style.button}
        >
          <Pencil size={18} color={isBusy ? theme.secondarySub : theme.secondary} />
        </TouchableOpacity>
      )}
      <TouchableOpacity
        role="button"
        aria-label={actionLabel(st('cancel_order_yes'), name, text)}
        disabled={isBusy}
        hitSlop={8}
        onPress={onCancel}
        style={style.button}
      >
        <Trash2 size={18} color={isBusy ? theme.secondarySub : theme.secondary} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * With a `hitSlop` of 8 on each side, a button of 32 can be touched over 32 + 2 × 8 = 48, the
 * minimum height of the row.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 48, gap: 12 },
  texts: { flex: 1 },
  name: { ...font.label, fontWeight: '600' },
  profit: { color: t.increase },
  loss: { color: t.decrease },
  warning: { ...font.label, color: t.colorWarning },
  description: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  button: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center' },
}));
