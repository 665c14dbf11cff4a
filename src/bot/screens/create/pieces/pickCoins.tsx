import { useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Tick } from '@/component/choice/Tick';
import { SearchField } from '@/component/form/SearchField';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useRowTicker } from '@/market/ticker/useShownTicker';
import { PriceText } from '@/market/views/pair/PriceText';

interface Choice {
  /** The one coin that all are bought with: each coin stands for its pair against it. */
  quote: string;
  /** Keys of the chosen ones ("BTC/USDT"). */
  chosen: readonly string[];
  least?: number;
  most: number;
}

interface RowProps {
  pair: ExchangeSymbol;
  isChosen: boolean;
  isFull: boolean;
  onToggle: (key: string) => void;
}

const CoinRow = ({ pair, isChosen, isFull, onToggle }: RowProps) => {
  const style = useStyle(styles);
  const ticker = useRowTicker(pair, true);
  return (
    <TouchableOpacity
      role="checkbox"
      aria-checked={isChosen}
      aria-label={pair.baseDisplay}
      disabled={isFull && !isChosen}
      onPress={() => onToggle(pair.symbol)}
      style={[style.row, isFull && !isChosen && style.full]}
    >
      <Tick isOn={isChosen} />
      <IconCoinMarket target={pair.base} size={28} />
      <Text style={style.coin}>{pair.baseDisplay}</Text>
      <PriceText symbol={pair} ticker={ticker} />
    </TouchableOpacity>
  );
};

const CoinSheet = ({
  quote,
  chosen,
  least = 1,
  most,
  onDone,
}: Choice & { onDone: (keys: string[]) => void }) => {
  const style = useStyle(styles);
  const { $st } = useTranslators();
  const [keys, setKeys] = useState<ReadonlySet<string>>(new Set(chosen));
  const [search, setSearch] = useState('');
  // The chosen ones stand first, as they were when the sheet was opened: no row moves away under the finger.
  const [first] = useState(() => new Set(chosen));
  const [pairs] = useState(() =>
    [...SymbolDataProvider.data$.getValue().spotSymbolData.map.values()].filter(
      (pair) => pair.quote === quote,
    ),
  );
  const wanted = search.trim().toUpperCase();
  const found = pairs.filter(
    ({ baseDisplay, base }) => baseDisplay.toUpperCase().includes(wanted) || base.includes(wanted),
  );
  const rows = [
    ...found.filter(({ symbol }) => first.has(symbol)),
    ...found.filter(({ symbol }) => !first.has(symbol)),
  ];
  const toggle = (key: string) => {
    const next = new Set(keys);
    if (!next.delete(key)) next.add(key);
    setKeys(next);
  };
  return (
    <SheetFrame
      isFixed
      title={$st('bot_create_coins')}
      actions={[
        {
          text: $st('bot_create_coins_done', { count: String(keys.size), most: String(most) }),
          disabled: keys.size < least,
          onPress: () => onDone([...keys]),
        },
      ]}
    >
      <SearchField
        hint={$st('bot_create_coins_search')}
        text={search}
        onChange={setSearch}
        isOpen={false}
        onCancel={() => setSearch('')}
        style={{ paddingHorizontal: 0 }}
      />
      <View style={style.list}>
        <FlatList
          // While the sheet has no height yet, a list in the flow would take that of all its rows, and draw every one.
          style={StyleSheet.absoluteFill}
          data={rows}
          initialNumToRender={10}
          maxToRenderPerBatch={6}
          // A screen above and one below: each row has an icon and follows a price.
          windowSize={3}
          getItemLayout={(_, index) => ({ length: rowHeight, offset: rowHeight * index, index })}
          extraData={keys}
          keyExtractor={({ symbol }) => symbol}
          keyboardShouldPersistTaps="handled"
          ListEmptyComponent={<EmptyComponent drawing="search" text={$st('bot_create_coins_none')} />}
          renderItem={({ item }) => (
            <CoinRow
              pair={item}
              isChosen={keys.has(item.symbol)}
              isFull={keys.size >= most}
              onToggle={toggle}
            />
          )}
        />
      </View>
    </SheetFrame>
  );
};

/** Lets the user choose coins. Gives their keys in the order of the choice; no answer where the user goes away. */
export const pickCoins = (choice: Choice): Observable<string[]> =>
  ask<string[]>(inSheet(['85%']), ({ answer }) => (
    <CoinSheet {...choice} onDone={(keys) => answer(keys)()} />
  ));

const rowHeight = 56;

const styles = createStyles((t) => ({
  list: { flex: 1, marginTop: 8 },
  row: { height: rowHeight, flexDirection: 'row', alignItems: 'center', gap: 12 },
  full: { opacity: 0.5 },
  coin: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
}));
