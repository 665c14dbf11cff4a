import { FlashList } from '@shopify/flash-list';
import { type ReactElement, useState } from 'react';
import { View } from 'react-native';
import { SearchField } from '@/component/form/SearchField';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { useOwnScroll } from '@/component/sheet/useOwnScroll';
import type { LetterSection } from '@/wallet/coins/letterSections';
import { LetterList } from './LetterList';

interface Props<Row> {
  sections: LetterSection<Row>[];
  /** What a row can be found by, the most telling first. */
  wordsOf: (row: Row) => string[];
  renderRow: (row: Row, isSearching: boolean) => ReactElement;
  hint: string;
  noneText: string;
  /** Stands below the field before anything is typed. */
  suggest?: (search: (text: string) => void) => ReactElement;
  header?: ReactElement;
  footer?: ReactElement;
}

/** Names that begin with the text come before those that only contain it. */
const findRows = <Row,>(rows: Row[], wordsOf: Props<Row>['wordsOf'], text: string): Row[] => {
  const sought = text.trim().toLowerCase();
  const rank = (row: Row) => {
    const places = wordsOf(row).map((word) => word.toLowerCase().indexOf(sought));
    if (places[0] === 0) return 0;
    return places.includes(0) ? 1 : places.some((place) => place > 0) ? 2 : 3;
  };
  return rows
    .map((row) => ({ row, rank: rank(row) }))
    .filter((found) => found.rank < 3)
    .toSorted((a, b) => a.rank - b.rank)
    .map(({ row }) => row);
};

/** A long list by letters, in which a search covers the letters. */
export const SearchableLetterList = <Row,>(props: Props<Row>) => {
  const { sections, wordsOf, renderRow, hint, noneText, suggest, header, footer } = props;
  useOwnScroll();
  const [isOpen, setOpen] = useState(false);
  const [text, setText] = useState('');
  const cancel = () => {
    setOpen(false);
    setText('');
  };
  const found = findRows(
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
          data={found}
          renderItem={({ item }) => renderRow(item, true)}
          keyboardShouldPersistTaps="handled"
          ListHeaderComponent={text ? undefined : suggest?.(setText)}
          ListEmptyComponent={
            <EmptyComponent drawing="search" text={noneText} imageScale={0.5} style={{ paddingTop: 48 }} />
          }
        />
      ) : (
        <LetterList
          sections={sections}
          renderRow={(row) => renderRow(row, false)}
          header={header}
          footer={footer}
        />
      )}
    </View>
  );
};
