/*
 * Shows the part exits of a one-click position in a sheet and lets the user add, change or remove
 * them. The list and the edit form take turns in one sheet: `edited` decides which is drawn, and
 * finishing the form clears it, which brings the list back. Sizes are shown and typed in the terms
 * of the shown pair, and turned back into traded amounts just before they are sent. Saving and
 * removing watch the same busy key, made from the order's id, so one in progress also holds up the
 * other.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import Trash from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import type { ExitMode } from '../../../exit/TPSLUtils';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { cancelPartExit, partExitsOf, setPartExit } from '../../../oneClick/partExits';
import { oneClickInWork } from '../../../oneClick/positionChanges';
import { SimpleFuturesTPSLProcessor } from '../../../oneClick/SimpleFuturesTPSLProcessor';
import { heldBy } from '../../../oneClick/SimpleFuturesUtils';
import {
  convertTPOrSLParamsV3ToV2,
  toTPOrSLParamsV3,
  type TPOrSLParamsV3,
} from '../../../oneClick/TPSLParams';
import { cancelGuard } from '../../exits/cancelExit';
import { OneClickExit } from '../../exits/OneClickExits';
import { useExitsOfPosition } from '../../exits/openOneClickExits';
import { ClosedSize, useClosedSize } from '../../positions/ClosePartForm';
import { type OrderFormProps, openOrderSheet } from '../position/orderSheet';
import { sizesOf } from '../position/sizes';
import { useOrderPair } from '../position/useOrderPair';
import { useExitText } from './useExitText';

/**
 * Modes say `tp` and `sl`, while the form's sides and `conf_type` say `profit` and `loss`. This is
 * the bridge between them.
 */
const sideNames = { tp: 'profit', sl: 'loss' } as const;
/**
 * In the order of the tabs in `EditForm`, which turn an index into a mode and back: 0 is the
 * take-profit, 1 the stop-loss.
 */
const modes: readonly ExitMode[] = ['tp', 'sl'];

interface EditProps {
  order: SimpleFuturesOrder;
  /** The one to change; nothing for a new one. */
  exit?: TPOrSLParamsV3;
  /**
   * Called on closing as well as after an accepted save. In this sheet it leads back to the list
   * and leaves the sheet open.
   */
  onDone: () => void;
}

/**
 * Edits one exit. The kind can be chosen for a new exit alone: the tabs are left out when `exit`
 * is given, so `mode` keeps matching the side under which that exit was filled in.
 */
const EditForm = ({ order, exit, onDone }: EditProps) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const [mode, setMode] = useState<ExitMode>(exit?.conf_type === 'loss' ? 'sl' : 'tp');
  const name = sideNames[mode];
  // An existing exit goes in under its own side, such as `{ loss: … }`, in the older parameter
  // form. `chosenReal` is taken out because the rest is spread into `OneClickExit`.
  const { chosenReal, ...exits } = useExitsOfPosition(
    order,
    exit && { [name]: convertTPOrSLParamsV3ToV2(exit) },
  );
  const { pair, shown } = useOrderPair(order);
  const { toShown, toTraded } = sizesOf(order, pair);
  // The sign is dropped, since a size is entered without one.
  const whole = heldBy(order).abs().toFixed();
  const held = toShown(whole);
  // Undefined for a new exit. `traded` compares this text with the field to see whether the size
  // was touched.
  const before = exit && toShown(exit.amount);
  const size = useClosedSize(held, shown, before);
  /** What was not typed is sent as it stands: turned over twice, it would lose a little. */
  const traded = () => {
    // Checked first on purpose: if the text matches both the old size and the whole position, the
    // amount stored with the exit is the one sent.
    if (exit && size.quantity === before) return exit.amount;
    return size.quantity === held ? whole : toTraded(size.quantity);
  };
  // `chosen` is looked up by side, `limits` by mode. Any state but `normal` turns the save button
  // off, as does a size that is too much, empty, zero or no number: `Number('')` is 0 and
  // `Number('x')` is NaN, both falsy.
  const state = SimpleFuturesTPSLProcessor.getTPOrSLState(exits.form.chosen[name], exits.limits[mode]);
  const isBusy = useBusy(oneClickInWork(order.hm_order_id));
  const save = async () => {
    const side = { ...chosenReal()[name], amount: traded() };
    const chosen = toTPOrSLParamsV3(side, name, { id: exit?.id });
    if (!chosen) return;
    // The id is written again after the spread, so a new exit goes out with an undefined id
    // whatever the conversion put there.
    const { end } = await setPartExit(order, { ...chosen, id: exit?.id }, tellEnd($st('exits_done')));
    // After any other end the form stays open with what was entered, ready for another try.
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={$st('one_click_parts')}
      onClose={onDone}
      actions={[
        {
          text: $st('exits_set'),
          onPress: () => void save(),
          loading: isBusy,
          disabled: state !== 'normal' || size.isTooMuch || !Number(size.quantity),
        },
      ]}
    >
      <View style={style.form}>
        {!exit && (
          <SliderTopBar
            items={[{ title: $st('futures_take_profit') }, { title: $st('futures_stop_loss') }]}
            index={modes.indexOf(mode)}
            onSelected={(index) => setMode(modes[index] ?? 'tp')}
          />
        )}
        <OneClickExit key={mode} mode={mode} isPart {...exits} />
        <ClosedSize symbol={shown} held={held} size={size} />
      </View>
    </SheetFrame>
  );
};

const PartExits = ({ order, onDone }: OrderFormProps) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const { accent } = theme;
  const { pair, shown, coin } = useOrderPair(order);
  const exitText = useExitText(shown, coin);
  // Three states: undefined shows the list, `{}` opens an empty form, `{ exit }` opens the form
  // for that exit as it was when the pencil was pressed.
  const [edited, setEdited] = useState<{ exit?: TPOrSLParamsV3 }>();
  const isBusy = useBusy(oneClickInWork(order.hm_order_id));
  const exits = partExitsOf(order);
  // Must stay below the hooks: React needs the same hooks in the same order on each render,
  // whether the list or the form is drawn.
  if (edited) return <EditForm order={order} exit={edited.exit} onDone={() => setEdited(undefined)} />;
  return (
    <SheetFrame
      title={$st('one_click_parts')}
      onClose={onDone}
      actions={[{ text: $st('one_click_part_add'), onPress: () => setEdited({}) }]}
    >
      {!exits.length && <EmptyComponent text={$st('one_click_parts_none')} />}
      {exits.map((exit) => (
        <View key={exit.id} style={style.row}>
          <View style={style.words}>
            <Text style={style.name}>
              {`${$st(exit.conf_type === 'profit' ? 'futures_take_profit' : 'futures_stop_loss')} ${exitText(convertTPOrSLParamsV3ToV2(exit))}`}
            </Text>
            <Text
              style={style.amount}
            >{`${$num(sizesOf(order, pair).toShown(exit.amount))} ${shown.baseDisplay}`}</Text>
          </View>
          <TouchableOpacity
            aria-label={$st('exits_edit')}
            onPress={() => setEdited({ exit })}
            style={style.icon}
          >
            <Pencil size={16} color={accent} />
          </TouchableOpacity>
          <TouchableOpacity
            aria-label={$st('track_remove')}
            disabled={isBusy}
            onPress={() =>
              void cancelGuard(
                () => cancelPartExit(order, exit.id, tellEnd($st('cancel_order_by_single_success'))),
                theme,
              )
            }
            style={style.icon}
          >
            <Trash size={16} color={accent} />
          </TouchableOpacity>
        </View>
      ))}
    </SheetFrame>
  );
};

/** Take-profits and stop-losses that each close a part of a position. */
export const openPartExits = (order: SimpleFuturesOrder) => openOrderSheet(order, PartExits, 540);

/**
 * The 44 by 44 box gives the icons of size 16 a larger area to tap. `tabular-nums` makes digits
 * equally wide, so figures line up from row to row.
 */
const styles = createStyles((t) => ({
  form: { gap: 12 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  words: { flex: 1 },
  name: { fontSize: 14, lineHeight: 20, color: t.accent, fontVariant: ['tabular-nums'] },
  amount: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
