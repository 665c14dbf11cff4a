/*
 * Offers the parts of a portfolio in a searchable, sortable sheet and returns the ids that the
 * user picked. The sheet edits its own copy of the selection and hands it over just when the
 * button is pressed, so closing it leaves the caller's selection as it was. Searching only narrows
 * the displayed rows; parts that are filtered out stay selected.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { createSearchHistory } from '@/base/store/searchHistory';
import { useStr } from '@/base/texts/translate';
import { SearchField } from '@/component/form/SearchField';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { acceptsInvestment, type PortfolioPart, limitsOf } from '@/earn/composite/parts';
import { baseOf } from '@/earn/products/attributes';
import { SearchHistory } from '@/wallet/views/SearchHistory';
import { PartColumns, useSortedParts } from './PartColumns';
import { PartRow } from './PartRow';
import { useCoinFormatters } from './useCoinFormatters';

/**
 * Created once for the module, so that the search view and the code that adds entries share it.
 */
const searchHistory = createSearchHistory('KEY_EARN_PARTS_SEARCH_HISTORY');

interface Props {
  parts: readonly PortfolioPart[];
  /** Ids of the parts that are selected already. */
  selectedIds: readonly string[];
  /**
   * Receives the complete new selection, not just what was added or removed.
   */
  onSelected: (ids: readonly string[]) => void;
  /** Closes the sheet. Without `onSelected` before it, the selection is discarded. */
  onDone: () => void;
}

/**
 * A component of its own because the formatters come from a hook, which can't be called inside the
 * `map` callback of the list.
 */
const Row = ({ part, ...choice }: { part: PortfolioPart; isSelected: boolean; onPress: () => void }) => {
  const { st, plainAmount, rates } = useCoinFormatters(part.product.coin);
  const isOpen = acceptsInvestment(part);
  const { max } = limitsOf(part).invest;
  // An infinite maximum means that there is no limit, so it is shown as a text instead of a
  // number.
  const remainingQuota = max.isFinite() ? plainAmount(max) : st('earn_no_limit');
  // A part that is full stays enabled while it is selected, so that the user can still remove it.
  // After that it can't be selected again.
  return (
    <PartRow
      {...choice}
      product={part.product}
      disabled={!isOpen && !choice.isSelected}
      middle={rates(part)}
      end={{ value: isOpen ? remainingQuota : st('earn_limit_reached') }}
    />
  );
};

/** Sheet to select the parts to invest in. */
export default function FSACompositeProductSelectPage({ parts, selectedIds, onSelected, onDone }: Props) {
  const st = useStr();
  const [keyword, setKeyword] = useState('');
  const [isSearching, setSearching] = useState(false);
  // `selectedIds` is just the starting value. Later changes of the prop don't affect an open
  // sheet.
  const [currentIds, setIds] = useState(selectedIds);
  const { sorted, columns } = useSortedParts(parts);
  // Ignores case and surrounding spaces, so " bTc" finds a name with BTC. A blank keyword matches
  // every name.
  const matchingParts = sorted.filter(({ product: { product_name: name } }) =>
    name.toLowerCase().includes(keyword.trim().toLowerCase()),
  );
  // New ids go to the end, so the result is in the order of picking, not of the list. During a
  // search, deselecting adds to the history just as selecting does.
  const toggle = ({ product }: PortfolioPart) => {
    const { product_id: id, coin } = product;
    setIds((previous) =>
      previous.includes(id) ? previous.filter((previousId) => previousId !== id) : [...previous, id],
    );
    // Stores the coin that was found, not the typed text.
    if (keyword.trim()) searchHistory.add(baseOf(product) ?? coin);
  };
  return (
    <SheetFrame
      title={st('fsa_composite_pick')}
      onClose={onDone}
      actions={[
        {
          text: st('fsa_composite_picked', { count: currentIds.length }),
          // The selection must be handed over before the sheet closes. The button also works with
          // nothing selected, which clears the caller's selection.
          onPress: () => {
            onSelected(currentIds);
            onDone();
          },
        },
      ]}
    >
      <View style={{ gap: 8 }}>
        <SearchField
          hint={st('earn_search')}
          text={keyword}
          onChange={setKeyword}
          isOpen={isSearching}
          onOpen={() => setSearching(true)}
          onCancel={() => {
            // The keyword has to be cleared, too, or the list would stay filtered after the search
            // field has closed.
            setKeyword('');
            setSearching(false);
          }}
          style={{ paddingHorizontal: 0 }}
        />
        {isSearching && keyword === '' && <SearchHistory searches={searchHistory} onPick={setKeyword} />}
        <PartColumns {...columns} last={[{ title: st('fsa_composite_room') }]} />
        {matchingParts.length === 0 && <EmptyComponent drawing="search" text={st('earn_search_none')} />}
        {matchingParts.map((part) => {
          const { product_id: id } = part.product;
          return (
            <Row key={id} part={part} isSelected={currentIds.includes(id)} onPress={() => toggle(part)} />
          );
        })}
      </View>
    </SheetFrame>
  );
}
