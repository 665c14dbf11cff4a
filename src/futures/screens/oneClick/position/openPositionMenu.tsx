/*
 * Builds the menu of further actions for one position and decides which of them are offered.
 * Handlers made by `closeMenuAndOpen` close the menu and then open the next sheet or page with the
 * order. The details item depends on where the menu was opened, and margin, exits of parts,
 * reversal and sharing depend on the order. Stop-loss, take-profit, repeating and the note are
 * offered in every case. The tags of stop-loss and take-profit come from the exits of the whole
 * position, and are left out if those are unknown.
 */
import ArrowDownUp from 'lucide-react-native/icons/arrow-down-up';
import CopyPlus from 'lucide-react-native/icons/copy-plus';
import FileText from 'lucide-react-native/icons/file-text';
import Link from 'lucide-react-native/icons/link';
import ListChecks from 'lucide-react-native/icons/list-checks';
import NotebookPen from 'lucide-react-native/icons/notebook-pen';
import Scale from 'lucide-react-native/icons/scale';
import ShieldMinus from 'lucide-react-native/icons/shield-minus';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/row/SettingItem';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { partExitsOf, wholeExitsOf } from '@/futures/exits/displayedExits';
import { type ExitMode, isExitSet } from '@/futures/exits/exit';
import { canMoveMargin, isNotFullFilledOrder } from '@/futures/oneClick/figures';
import { type OneClickOrder, oneClickType } from '@/futures/oneClick/OneClickOrder';
import { openExitsOfPosition, openPartExits } from '@/futures/screens/exits/openOneClickExits';
import { openOneClickMargin } from '@/futures/screens/margin/openOneClickMargin';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { openCopySheet } from '@/futures/screens/open/copy/openCopySheet';
import { openReverseSheet } from '@/futures/screens/reverse/openReverseSheet';
import { report } from '@/network/report/analytics';
import { openOrderNote } from './openOrderNote';

/** Whether the user can add exits for parts of a position. Existing ones can be opened without this permission. */
const useBatchTPSLWhiteList = () => ({
  isInBatchTPSLWhiteList: useAppWhiteListInfo().future_batch_tp_sl_white_list === true,
});

/**
 * `onDone` closes the sheet, both from its frame and before an item's action.
 */
const PositionMenu = ({ order, onDone, isOnOwnPage }: OneClickFormProps & { isOnOwnPage: boolean }) => {
  const st = useStr();
  // Compared with `true` in the hook, so a flag that is absent counts as no permission.
  const { isInBatchTPSLWhiteList } = useBatchTPSLWhiteList();
  // Returns a press handler and runs nothing itself, so it can be called while rendering. `open`
  // receives the order of that render. Items without an `event`, such as details or repeating,
  // report nothing here.
  const closeMenuAndOpen = (open: (chosen: OneClickOrder) => unknown, event?: string) => () => {
    if (event) report(event);
    // Comes before `open`, so that the menu has been told to close when the next sheet or page is
    // requested.
    onDone();
    open(order);
  };
  // Decides both whether the item for parts is displayed and what it shows. With 2 such exits,
  // users without the permission see it too, with the value "2". With 0, only users with the
  // permission see it, and without a value. Neither applies while the position is still being
  // opened.
  const partExitCount = partExitsOf(order).length;
  // While this is true, the items for exits of parts, reversal and sharing are left out. The other
  // items don't depend on it directly.
  const isOpening = isNotFullFilledOrder(order);
  // Exits of parts are counted below.
  const stateOf = (exitMode: ExitMode) =>
    wholeExitsOf(order)?.some((exit) => exit.mode === exitMode && isExitSet(exit))
      ? st('profit_adjust_already_set')
      : undefined;
  // Without the sheet's padding, as the items have their own.
  return (
    <SheetFrame title={st('word_more')} onClose={onDone} contentContainerStyle={{}}>
      {!isOnOwnPage && (
        <SettingItem
          icon={FileText}
          title={st('detail_short')}
          onPress={closeMenuAndOpen(({ hm_order_id }) =>
            navigate('SimpleFutureDetail', { orderId: hm_order_id }),
          )}
        />
      )}
      {canMoveMargin(order) && (
        <SettingItem
          icon={Scale}
          title={st('one_click_margin')}
          onPress={closeMenuAndOpen(openOneClickMargin, 'trade_multi_more_margin_click')}
        />
      )}
      <SettingItem
        icon={ShieldMinus}
        title={st('trade_sl_setting')}
        tag={stateOf('sl')}
        onPress={closeMenuAndOpen(openExitsOfPosition, 'trade_multi_more_sl_click')}
      />
      <SettingItem
        // Opens the same sheet as the stop-loss.
        icon={TrendingUp}
        title={st('trade_tp_setting')}
        tag={stateOf('tp')}
        onPress={closeMenuAndOpen(openExitsOfPosition, 'trade_multi_more_tp_click')}
      />
      {(isInBatchTPSLWhiteList || partExitCount > 0) && !isOpening && (
        <SettingItem
          icon={ListChecks}
          title={st('one_click_parts')}
          value={partExitCount ? String(partExitCount) : undefined}
          onPress={closeMenuAndOpen(openPartExits)}
        />
      )}
      {/* Positions can't be reversed while they are being opened, or if a bonus pays for them. */}
      {!order.is_bonus && !isOpening && (
        <SettingItem
          icon={ArrowDownUp}
          title={st('position_reverse')}
          onPress={closeMenuAndOpen(openReverseSheet, 'trade_multi_more_reverse_click')}
        />
      )}
      <SettingItem
        icon={CopyPlus}
        title={st('one_click_repeat')}
        onPress={closeMenuAndOpen((position) => openCopySheet({ order: position }))}
      />
      {!isOpening && (
        <SettingItem
          icon={Link}
          title={st('one_click_share_terms')}
          onPress={closeMenuAndOpen(({ hm_order_id: orderId, copy_type: copyType }) =>
            navigate('SFOrderShareSettings', { orderId, orderType: oneClickType, copyType }),
          )}
        />
      )}
      <SettingItem
        icon={NotebookPen}
        title={st('word_note')}
        value={order.note}
        noDivider
        onPress={closeMenuAndOpen(openOrderNote)}
      />
    </SheetFrame>
  );
};

/** Opens the menu with the actions that don't fit on the card. `isOnOwnPage`: the card is on the position's own page. */
export const openPositionMenu = (order: OneClickOrder, isOnOwnPage = false) => {
  // Counts openings of the menu. The items report their own events when they are pressed.
  report('trade_multi_more_click');
  // The order that is rendered comes from `props`, supplied by the sheet, and not from the
  // argument captured here. `isOnOwnPage` keeps the value it had when the menu was opened.
  openOneClickSheet(order, (props) => <PositionMenu {...props} isOnOwnPage={isOnOwnPage} />);
};
