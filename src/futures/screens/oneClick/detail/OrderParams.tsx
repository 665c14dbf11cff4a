/*
 * Builds the scrolling tab with the state of a position, the chart of its pair, its order
 * parameters and, while it is open, a row for editing the note. Everything is derived from the
 * `order` prop on each render. `isHistoryOrder` is asked both for the upper part and for the place
 * of the note, so the two switch together when a newer record says that the position has ended.
 */
import NotebookPen from 'lucide-react-native/icons/notebook-pen';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePageActive } from '@/base/activity/usePageActive';
import { goBack } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { notifyScrolled } from '@/component/layout/onScreen';
import { ParamsList } from '@/component/row/ParamsList';
import { SettingItem } from '@/component/row/SettingItem';
import { isHistoryOrder } from '@/futures/oneClick/figures';
import { leaderShareRatioOf } from '@/futures/oneClick/profits';
import { ChartSection } from '@/futures/screens/components/ChartSection';
import { useSlippageText } from '@/futures/screens/components/SlippageRow';
import { CopyOrderId } from '@/futures/screens/oneClick/CopyOrderId';
import { openOrderNote } from '@/futures/screens/oneClick/position/openOrderNote';
import { OpenPositionCard } from '@/futures/screens/oneClick/position/OpenPositionCard';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { isOrderMode, orderModes } from '@/futures/screens/open/oneClick/orderModes';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { EndedPosition } from './EndedPosition';
import type { TabProps } from './recordTabs';

/** Result of a closed position. An open one has the same card as in its list, with all actions. */
const PositionState = ({ order }: TabProps) => {
  // Read before the branch although only the open card needs it: the position can end while this
  // component is mounted, and the hooks must then still run in the same order.
  const isActive = usePageActive();
  if (isHistoryOrder(order)) return <EndedPosition order={order} />;
  // After a cancellation the card calls `goBack`, which leaves this page.
  return <OpenPositionCard isOnOwnPage order={order} isActive={isActive} onCancelled={goBack} />;
};

/** Current state and order parameters of the position. */
export const OrderParams = ({ order }: TabProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_second } = useDateFormatter();
  const slippageText = useSlippageText();
  // The inset is added to the padding at the end of the content, so that the last row can be
  // scrolled clear of the system's bottom area. An inset of 34 gives a padding of 58.
  const { bottom } = useSafeAreaInsets();
  // The chart gets the traded pair, which for coin-margined positions differs from the inverted
  // one that users see elsewhere.
  const { pair } = useOneClickPair(order);
  const { hm_order_id: id, mode, note, slippage, create_time } = order;
  // Decides where the note goes: an ended position has it as a plain row in the list, an open one
  // as a row that opens the editor. It never appears in both.
  const isEnded = isHistoryOrder(order);
  // A share of 0 is turned into `undefined` below, as are an unknown order mode and the slippage
  // of a limit order. Together with `omitEmpty` this marks the row as not applicable.
  const leaderShare = leaderShareRatioOf(order);
  return (
    <ScrollView
      scrollEventThrottle={100}
      // The position's card loads its data when it comes near the screen.
      onScroll={notifyScrolled}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
    >
      <View style={style.section}>
        <PositionState order={order} />
      </View>
      <ChartSection symbol={pair} />
      <View style={style.section}>
        <ParamsList
          omitEmpty
          data={[
            { title: st('one_click_detail_ordered'), value: year_second(create_time) },
            {
              title: st('futures_form_type'),
              value: isOrderMode(mode) ? st(orderModes[mode].title) : undefined,
            },
            {
              title: st('one_click_slippage'),
              // Limit orders never trade at a worse price.
              value: mode === 'Limit' ? undefined : slippageText(slippage),
            },
            {
              title: st('sf_copy_share'),
              value: leaderShare !== 0 ? num(leaderShare, { style: 'percent', precision: 2 }) : undefined,
            },
            // Open positions show their note below, where the user can change it.
            { title: st('word_note'), value: isEnded ? note : undefined },
            { title: st('position_id'), value: <CopyOrderId id={id} isLarge /> },
          ]}
        />
      </View>
      {!isEnded && (
        <SettingItem
          icon={NotebookPen}
          title={st('word_note')}
          value={note}
          noDivider
          onPress={() => openOrderNote(order)}
        />
      )}
    </ScrollView>
  );
};

/**
 * Only the state and the parameter list use this padding. The chart and the note row are placed
 * outside of it and get the full width.
 */
const styles = createStyles(() => ({ section: { paddingHorizontal: 16 } }));
