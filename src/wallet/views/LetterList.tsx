/*
 * Flattens sections into one virtualized list of titles and rows, and lays a column of letters
 * over its edge that jumps to a title. The same filtered sections feed both, so each letter in the
 * index has a title to scroll to. The measured height of the column decides how many letters share
 * an entry, which means that the index is calculated again after the first layout.
 */
import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ReactElement, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { UiUtils } from '@/component/layout/UiUtils';
import { Constants } from '@/platform/build/constants';
import type { LetterSection } from '@/wallet/coins/letterSections';

interface Props<Row> {
  sections: LetterSection<Row>[];
  renderRow: (row: Row) => ReactElement;
  header?: ReactElement;
  footer?: ReactElement;
}

/** Minimum size of a touch target. */
const fingerSize = 44;

/** Rows grouped by letter, with an alphabet index at the edge. */
export const LetterList = <Row,>({ sections, renderRow, header, footer }: Props<Row>) => {
  const style = useStyle(styles);
  const list = useRef<FlashListRef<string | { row: Row }>>(null);
  // Sections without rows are dropped before anything else is derived, so they get neither a title
  // nor a place in the index.
  const filledSections = sections.filter(({ data }) => data.length);
  // The group "#" contains pinned rows and those without a letter. It comes first, and has no title.
  const letterSections = filledSections.filter(({ letter }) => letter !== '#');
  // Titles stay plain strings while rows are wrapped in objects. `typeof` can therefore tell them
  // apart, and `indexOf(letter)` finds the title even if a row is itself a string. For example,
  // "#" with one row and "A" with two become row, "A", row, row.
  const items = filledSections.flatMap(({ letter, data }) => [
    ...(letter === '#' ? [] : [letter]),
    ...data.map((row) => ({ row })),
  ]);
  // Stays 0 until `onLayout` reports the column's height. Until then the calculation below assumes
  // room for a single entry, which also avoids a division by zero.
  const [height, setHeight] = useState(0);
  // If there isn't enough space, several letters share an entry of the index.
  const lettersPerEntry = Math.ceil((letterSections.length * fingerSize) / Math.max(height, fingerSize));
  // With 26 letters and a height of 520, 26 × 44 / 520 is 2.2, so three letters share an entry:
  // A–C, D–F and so on. A tap scrolls to the first letter of the range.
  const indexEntries = letterSections.flatMap(({ letter }, letterIndex) => {
    if (letterIndex % lettersPerEntry) return [];
    // The last group may be shorter, so its end is limited to the last letter. In the example it
    // starts at index 24 and ends at 25, which gives Y–Z.
    const lastLetter =
      letterSections[Math.min(letterIndex + lettersPerEntry, letterSections.length) - 1]?.letter ?? letter;
    return { letter, text: letter === lastLetter ? letter : `${letter}–${lastLetter}` };
  });
  return (
    <View style={style.place}>
      <FlashList
        ref={list}
        data={items}
        keyExtractor={(item, index) => (typeof item === 'string' ? item : String(index))}
        getItemType={(item) => typeof item}
        renderItem={({ item }) =>
          typeof item === 'string' ? (
            <Text role="heading" style={style.letter}>
              {item}
            </Text>
          ) : (
            renderRow(item.row)
          )
        }
        ListHeaderComponent={header}
        ListFooterComponent={footer}
        contentContainerStyle={{ paddingBottom: Constants.safeBottom + 24 }}
      />
      <View onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)} style={style.index}>
        {indexEntries.map(({ letter, text }) => (
          <TouchableOpacity
            key={letter}
            onPress={() =>
              void list.current?.scrollToIndex({ index: items.indexOf(letter), animated: false })
            }
            style={style.indexItem}
          >
            <Text maxFontSizeMultiplier={1} style={style.indexText}>
              {text}
            </Text>
          </TouchableOpacity>
        ))}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  place: { flex: 1 },
  letter: {
    alignSelf: 'flex-start',
    paddingHorizontal: 16,
    paddingTop: 12,
    paddingBottom: 4,
    ...font.label,
    color: t.secondary,
  },
  // Starts 120 below the top of the search field, which is above this list and 48 high.
  index: { position: 'absolute', end: 0, top: UiUtils.autoHeight(120) - 48, bottom: 8, width: fingerSize },
  indexItem: { height: fingerSize, alignItems: 'flex-end', justifyContent: 'center', paddingEnd: 8 },
  indexText: { ...font.tag, color: t.secondary },
}));
