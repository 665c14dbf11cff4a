import { useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckboxIcon } from '@/component/choice/CheckboxIcon';
import { SearchField } from '@/component/form/SearchField';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { PriceText } from '@/market/views/pair/PriceText';
import { type Coin, coinKinds, coinsFor } from './offeredCoins';

interface Offer {
  /** Quote coin of all pairs. */
  quote: string;
  /** The quote coin itself can be selected. */
  canKeepQuote?: boolean;
}
interface Choice extends Offer {
  /** Keys of the pairs that are selected initially, such as "BTC/USDT". */
  chosen: readonly string[];
  /** Minimum and maximum number of coins. */
  minCount?: number;
  maxCount: number;
  /** Offers only the coins in `chosen`, without a search. */
  isLimited?: boolean;
}
interface SingleChoice extends Offer {
  /** Keys of pairs that aren't offered, as they are selected already. */
  excluded: readonly string[];
}

interface SheetProps extends Choice {
  excluded?: readonly string[];
  /** Called with the tapped coin, if only one can be selected. */
  onPick?: (key: string) => void;
  /** Called with all selected coins. */
  onDone?: (keys: string[]) => void;
}

/** Live price of a pair. `useRowTicker` updates it because of the argument `true`. */
const RowPrice = ({ pair }: { pair: ExchangeSymbol }) => (
  <PriceText symbol={pair} ticker={useRowTicker(pair, true)} />
);

interface RowProps {
  coin: Coin;
  isSelected: boolean;
  /** The maximum number of coins is selected. */
  isFull: boolean;
  /** A tap selects this coin only. */
  isSingle: boolean;
  onToggle: (key: string) => void;
}

const CoinRow = ({ coin, isSelected, isFull, isSingle, onToggle }: RowProps) => {
  const style = useStyle(styles);
  return (
    <TouchableOpacity
      role={isSingle ? 'button' : 'checkbox'}
      aria-checked={isSingle ? undefined : isSelected}
      aria-label={coin.baseDisplay}
      disabled={isFull && !isSelected}
      onPress={() => onToggle(coin.symbol)}
      style={[style.row, isFull && !isSelected && style.full]}
    >
      {!isSingle && <CheckboxIcon isOn={isSelected} />}
      <IconCoinMarket target={coin.base} size={28} />
      <Text style={style.coin}>{coin.baseDisplay}</Text>
      {coin.pair && <RowPrice pair={coin.pair} />}
    </TouchableOpacity>
  );
};

const CoinSheet = ({
  quote,
  chosen,
  excluded,
  minCount = 1,
  maxCount,
  canKeepQuote,
  isLimited = false,
  onPick,
  onDone,
}: SheetProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const [keys, setKeys] = useState<ReadonlySet<string>>(new Set(chosen));
  const [search, setSearch] = useState('');
  // Initially selected coins are at the top. Their order stays the same while the sheet is open.
  const [initialKeys] = useState(() => new Set(chosen));
  const isOffered = ({ symbol }: Coin) => (isLimited ? initialKeys.has(symbol) : !excluded?.includes(symbol));
  const [coins] = useState(() => coinsFor(quote, canKeepQuote).filter(isOffered));
  const tabs = coinKinds.filter(({ matches }) => coins.some(({ pair }) => matches(pair)));
  const [tab, setTab] = useState(0);
  const query = search.trim().toUpperCase();
  const matchingCoins = coins.filter(({ baseDisplay, base, pair }) =>
    // The search covers all tabs.
    query
      ? baseDisplay.toUpperCase().includes(query) || base.includes(query)
      : (tabs[tab]?.matches(pair) ?? true),
  );
  const rows = [
    ...matchingCoins.filter(({ symbol }) => initialKeys.has(symbol)),
    ...matchingCoins.filter(({ symbol }) => !initialKeys.has(symbol)),
  ];
  const toggle = (key: string) => {
    const next = new Set(keys);
    if (!next.delete(key)) next.add(key);
    setKeys(next);
  };
  return (
    <SheetFrame
      isFixed
      title={st(onPick ? 'martingale_choose_coin' : 'bot_create_coins')}
      actions={
        onDone && [
          {
            text: st('bot_create_coins_done', { count: String(keys.size), most: String(maxCount) }),
            disabled: keys.size < minCount,
            onPress: () => onDone([...keys]),
          },
        ]
      }
    >
      {!isLimited && (
        <SearchField
          hint={st('bot_create_coins_search')}
          text={search}
          onChange={setSearch}
          // Neither focuses the field nor shows a cancel button.
          isOpen={false}
          onCancel={() => setSearch('')}
          style={{ paddingHorizontal: 0 }}
        />
      )}
      {tabs.length > 1 && !query && (
        <View style={style.tabs}>
          <SliderTopBar
            items={tabs.map(({ title }) => ({ title: st(title) }))}
            index={tab}
            onSelected={setTab}
          />
        </View>
      )}
      <View style={style.list}>
        <FlatList
          // Without absolute positioning, the list would have the height of all its rows before the layout, and render every one.
          style={StyleSheet.absoluteFill}
          data={rows}
          initialNumToRender={10}
          maxToRenderPerBatch={6}
          // Limits rendering to one screen above and below, as each row subscribes to a price.
          windowSize={3}
          getItemLayout={(_, index) => ({ length: rowHeight, offset: rowHeight * index, index })}
          extraData={keys}
          keyExtractor={({ symbol }) => symbol}
          keyboardShouldPersistTaps="handled"
          ListEmptyComponent={<EmptyComponent drawing="search" text={st('bot_create_coins_none')} />}
          renderItem={({ item }) => (
            <CoinRow
              coin={item}
              isSelected={keys.has(item.symbol)}
              isFull={keys.size >= maxCount}
              isSingle={onPick !== undefined}
              onToggle={onPick ?? toggle}
            />
          )}
        />
      </View>
    </SheetFrame>
  );
};

/** Selects coins, and returns their keys in the order of selection. Completes without a value if the user leaves the sheet. */
export const pickCoins = (choice: Choice): Observable<string[]> =>
  showQuestion<string[]>(presentInSheet(), ({ answer }) => <CoinSheet {...choice} onDone={answer} />);

/** Selects one more coin, and returns its key. Completes without a value if the user leaves the sheet. */
export const pickCoin = (choice: SingleChoice): Observable<string> =>
  showQuestion<string>(presentInSheet(), ({ answer }) => (
    <CoinSheet {...choice} chosen={[]} maxCount={Infinity} onPick={answer} />
  ));

const rowHeight = 56;

const styles = createStyles((t) => ({
  tabs: { marginTop: 8 },
  list: { flex: 1, marginTop: 8 },
  row: { height: rowHeight, flexDirection: 'row', alignItems: 'center', gap: 12 },
  full: { opacity: 0.5 },
  coin: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
}));
