import { FlashList } from '@shopify/flash-list';
import { type ReactElement, useState } from 'react';
import { View } from 'react-native';
import { SearchField } from '@/component/form/SearchField';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { usePreventSheetDrag } from '@/component/sheet/usePreventSheetDrag';
import { closeKeyboardOnDrag } from '@/platform/page/typing';
import type { LetterSection } from '@/wallet/coins/letterSections';
import { LetterList } from './LetterList';

interface Props<Row> {
  sections: LetterSection<Row>[];
  /** Texts that the search matches, most important first. */
  wordsOf: (row: Row) => string[];
  /** `isSearchResult`: the row is outside of the alphabetical list. */
  renderRow: (row: Row, position: { isSearchResult: boolean }) => ReactElement;
  hint: string;
  noneText: string;
  /** Shown below the search field before the user types. `search` enters a text into the field. */
  suggest?: (search: (text: string) => void) => ReactElement;
  header?: ReactElement;
  footer?: ReactElement;
}

/** Finds rows by text. Matches at the start of a text come first. An empty text matches all rows. */
const findRows = <Row,>(rows: Row[], wordsOf: Props<Row>['wordsOf'], text: string): Row[] => {
  const query = text.trim().toLowerCase();
  /** 0 if the first text starts with the query, 1 if another one does, 2 if any contains it, 3 for no match. */
  const rank = (row: Row) => {
    const positions = wordsOf(row).map((word) => word.toLowerCase().indexOf(query));
    if (positions[0] === 0) return 0;
    if (positions.includes(0)) return 1;
    return positions.some((position) => position > 0) ? 2 : 3;
  };
  return rows
    .map((row) => ({ row, rank: rank(row) }))
    .filter((match) => match.rank < 3)
    .toSorted((a, b) => a.rank - b.rank)
    .map(({ row }) => row);
};

/** Alphabetical list with a search. */
export const SearchableLetterList = <Row,>(props: Props<Row>) => {
  const { sections, wordsOf, renderRow, hint, noneText, suggest, header, footer } = props;
  usePreventSheetDrag();
  const [isOpen, setOpen] = useState(false);
  const [text, setText] = useState('');
  const cancel = () => {
    setOpen(false);
    setText('');
  };
  const matches = findRows(
    sections.flatMap(({ data }) => data),
    wordsOf,
    text,
  );
  return (
    <View style={{ flex: 1 }}>
      <SearchField
        hint={hint}
        text={text}
        onChange={setText}
        isOpen={isOpen}
        onOpen={() => setOpen(true)}
        onCancel={cancel}
      />
      {isOpen ? (
        <FlashList
          data={matches}
          renderItem={({ item }) => renderRow(item, { isSearchResult: true })}
          keyboardShouldPersistTaps="handled"
          {...closeKeyboardOnDrag}
          ListHeaderComponent={text ? undefined : suggest?.(setText)}
          ListEmptyComponent={
            <EmptyComponent drawing="search" text={noneText} imageScale={0.5} style={{ paddingTop: 48 }} />
          }
        />
      ) : (
        <LetterList
          sections={sections}
          renderRow={(row) => renderRow(row, { isSearchResult: false })}
          header={header}
          footer={footer}
        />
      )}
    </View>
  );
};
