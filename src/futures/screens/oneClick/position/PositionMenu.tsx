/*
 * Offers the less frequent actions of a position in a sheet: margin, exits for parts, reversing,
 * note and copying the id. `openPositionMenu` shows the sheet for one order, and a chosen row
 * closes it before its own action starts with that same order. Two rows depend on the user or the
 * order.
 */
import ArrowDownUp from 'lucide-react-native/icons/arrow-down-up';
import Copy from 'lucide-react-native/icons/copy';
import ListChecks from 'lucide-react-native/icons/list-checks';
import NotebookPen from 'lucide-react-native/icons/notebook-pen';
import Scale from 'lucide-react-native/icons/scale';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { setStringAsync } from 'expo-clipboard';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast, toastError } from '@/component/toast/toast';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { partExitsOf } from '../../../oneClick/partExits';
import { openPartExits } from '../exits/PartExits';
import { openMarginSheet } from '../margin/marginSheet';
import { openNoteSheet } from './noteSheet';
import { type OrderFormProps, openOrderSheet } from './orderSheet';
import { openReverseSheet } from './ReverseSheet';

/** Whether parts of a position may have stops of their own. */
const useBatchTPSLWhiteList = () => ({
  isInBatchTPSLWhiteList: useAppWhiteListInfo().future_batch_tp_sl_white_list === true,
});

const PositionMenu = ({ order, onDone }: OrderFormProps) => {
  const st = useStr();
  const { isInBatchTPSLWhiteList } = useBatchTPSLWhiteList();
  // Builds the press handler of a row. The menu is dismissed first, so that the next sheet doesn't
  // open on top of it.
  const choose = (open: (chosen: SimpleFuturesOrder) => unknown) => () => {
    onDone();
    // The result is ignored, so an asynchronous action must handle its own failure. Copying the id
    // does so by passing `toastError` as the second argument of `then`.
    open(order);
  };
  // A count above zero shows the row even to users who aren't on the list, so that existing part
  // exits stay reachable. With two parts the row reads "2"; with none, a listed user sees it
  // without a value.
  const parts = partExitsOf(order).length;
  return (
    <SheetFrame title={st('one_click_more')} onClose={onDone} contentContainerStyle={{}}>
      <SettingItem icon={Scale} title={st('one_click_margin')} onPress={choose(openMarginSheet)} />
      {(isInBatchTPSLWhiteList || parts > 0) && (
        <SettingItem
          icon={ListChecks}
          title={st('one_click_parts')}
          value={parts ? String(parts) : undefined}
          onPress={choose(openPartExits)}
        />
      )}
      {/* What a bonus has paid for ends with its position. */}
      {!order.is_bonus && (
        <SettingItem icon={ArrowDownUp} title={st('position_reverse')} onPress={choose(openReverseSheet)} />
      )}
      <SettingItem
        icon={NotebookPen}
        title={st('one_click_note')}
        value={order.note}
        onPress={choose(openNoteSheet)}
      />
      <SettingItem
        icon={Copy}
        title={st('one_click_copy_id')}
        noDivider
        onPress={choose(({ hm_order_id }) =>
          setStringAsync(hm_order_id).then(() => toast(st('copy_success')), toastError),
        )}
      />
    </SheetFrame>
  );
};

/** What a card has no room for. */
export const openPositionMenu = (order: SimpleFuturesOrder) => openOrderSheet(order, PositionMenu, 420);
