/*
 * Shows the months as a scrollable wheel, in which the row at the centre is the selected one. The
 * scroll position decides the selection: pressing a row only scrolls to it, and the scroll event
 * then updates the state. The months come from `monthsUntil`, in ascending order, so the last row
 * is the current month. `openMouthPicker` wraps the wheel in a sheet.
 */
import dayjs from 'dayjs';
import { useRef, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { usePreventSheetDrag } from '@/component/sheet/usePreventSheetDrag';
import { now } from '@/network/clock/now';
import { monthsUntil } from './months';
import { useMonthText } from './useMonthText';

interface Props {
  onCancel: () => void;
  /** Called with the month as "2026-12". */
  onConfirm: (month: string) => void;
}

/**
 * Used for the rows' height, for snapping and for converting between offset and index. These must
 * agree, or the wheel would stop between rows and select the wrong month.
 */
const rowHeight = 44;
/**
 * Must be odd, so that one row is exactly in the middle.
 */
const visibleRows = 5;
/** Browsers use these styles instead of `snapToInterval`. React Native's types don't know them. */
const browserSnapStyles: { wheel: object; row: object } = {
  wheel: { scrollSnapType: 'y mandatory' },
  row: { scrollSnapAlign: 'center' },
};

/** Wheel for choosing a month. Starts at the current one. "Mouth" is a misspelling of "month". */
export const MouthPicker = ({ onCancel, onConfirm }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const monthText = useMonthText();
  const months = monthsUntil(now());
  // Undefined if the list is empty, which happens when the phone's clock is before the first
  // month. The button for confirming is then disabled.
  const [selectedMonth, setSelectedMonth] = useState(months.at(-1));
  const wheel = useRef<ScrollView>(null);
  usePreventSheetDrag();
  // The padding above the rows puts row 0 at the centre for offset 0, so row 3 is centred at 3 ×
  // 44 = 132.
  const scrollToMonth = (index: number, animated: boolean) =>
    wheel.current?.scrollTo({ y: index * rowHeight, animated });
  // The first scroll waits for `onContentSizeChange`, because the wheel can't move to the last row
  // before the rows have been laid out. It isn't animated, so the wheel appears at the current
  // month.
  return (
    <SheetContentWrap
      title={st('mouth_orders_select_title')}
      cancelButton={st('button_cancel')}
      onCancel={onCancel}
      confirmButton={st('card_month_confirm')}
      confirmDisabled={selectedMonth === undefined}
      onConfirm={() => selectedMonth !== undefined && onConfirm(selectedMonth)}
      scrollEnabled={false}
      content={
        <ScrollView
          ref={wheel}
          role="radiogroup"
          aria-label={st('mouth_orders_select_title')}
          nestedScrollEnabled
          showsVerticalScrollIndicator={false}
          snapToInterval={rowHeight}
          decelerationRate="fast"
          scrollEventThrottle={16}
          onContentSizeChange={() => scrollToMonth(months.length - 1, false)}
          onScroll={({ nativeEvent }) => {
            // Rounds to the nearest row: an offset of 60 gives 60 / 44 ≈ 1.4, so row 1, and 70
            // gives row 2.
            const month = months[Math.round(nativeEvent.contentOffset.y / rowHeight)];
            // Bouncing past an end can give an index without a month, such as -1. The last
            // selection is kept then.
            if (month) setSelectedMonth(month);
          }}
          style={[style.wheel, browserSnapStyles.wheel]}
          contentContainerStyle={style.rows}
        >
          {months.map((month, index) => (
            <View key={month} style={browserSnapStyles.row}>
              <TouchableOpacity
                role="radio"
                aria-checked={month === selectedMonth}
                onPress={() => scrollToMonth(index, true)}
                style={style.month}
              >
                <Text style={[style.text, month === selectedMonth && style.selectedMonth]}>
                  {monthText(dayjs(`${month}-01`).toDate())}
                </Text>
              </TouchableOpacity>
            </View>
          ))}
        </ScrollView>
      }
    />
  );
};

/** Opens a sheet for choosing a month. It closes after the choice. */
export const openMouthPicker = (onConfirm: Props['onConfirm']) => {
  const close = openSheet(
    <MouthPicker
      onCancel={() => close()}
      onConfirm={(month) => {
        close();
        onConfirm(month);
      }}
    />,
  );
};

/**
 * The wheel is 5 × 44 = 220 high. The padding of 44 × 4 / 2 = 88 above and below lets the first
 * and the last month reach the centre.
 */
const styles = createStyles((t) => ({
  wheel: { height: rowHeight * visibleRows },
  rows: { paddingVertical: (rowHeight * (visibleRows - 1)) / 2 },
  month: { height: rowHeight, alignItems: 'center', justifyContent: 'center' },
  text: { ...font.large, color: t.accentSub, fontVariant: ['tabular-nums'] },
  selectedMonth: { fontWeight: '600', color: t.accent },
}));
