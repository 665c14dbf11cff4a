import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ReactElement, useRef } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { UiUtils } from '@/component/layout/UiUtils';
import { Constants } from '@/platform/constants';
import type { LetterSection } from '../coins/letterSections';

interface Props<Row> {
  sections: LetterSection<Row>[];
  renderRow: (row: Row) => ReactElement;
  header?: ReactElement;
  footer?: ReactElement;
}

/** Rows under their first letters, with the letters at the edge as a quick way down. */
export const LetterList = <Row,>({ sections, renderRow, header, footer }: Props<Row>) => {
  const style = useStyle(styles);
  const list = useRef<FlashListRef<string | { row: Row }>>(null);
  const shown = sections.filter(({ data }) => data.length);
  const items = shown.flatMap(({ letter, data }) => [letter, ...data.map((row) => ({ row }))]);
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
      <View style={style.index}>
        {shown.map(({ letter }) => (
          <TouchableOpacity
            key={letter}
            aria-label={letter}
            onPress={() =>
              void list.current?.scrollToIndex({ index: items.indexOf(letter), animated: false })
            }
            style={style.indexItem}
          >
            <Text maxFontSizeMultiplier={1} style={style.indexText}>
              {letter}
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
  index: { position: 'absolute', end: 0, top: UiUtils.autoHeight(120) - 48, bottom: 8, width: 28 },
  indexItem: { height: 20, flexShrink: 1, alignItems: 'center', justifyContent: 'center' },
  indexText: { ...font.tag, color: t.secondary },
}));
