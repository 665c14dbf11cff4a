/*
 * Shows a thousand generated pairs in one of two lists, so that the app's list can be compared
 * with a plain one. The hash is read once while the module loads, and selects both the list and
 * the button of its rows. Row content and styles are the same in both cases.
 */
import { FlashList } from '@shopify/flash-list';
import { AppRegistry, Pressable, Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { VolatileText } from '@/component/text/VolatileText';
import { setDependenciesForTests } from '../../src/network/dependency/setDependenciesForTests';

/**
 * Calculated from the index instead of drawn at random, so that each load shows the same rows.
 * Changes range from -10 to 9.9: row 1 has the price 7919 / 7, shown as 1131.29, and the change
 * 3.1 - 10 = -6.9.
 */
const pairs = Array.from({ length: 1000 }, (_, index) => ({
  base: `C${index}`,
  price: ((index * 7919) % 100_000) / 7,
  change: ((index * 31) % 200) / 10 - 10,
}));

type Pair = (typeof pairs)[number];

/** `measureLists` opens this page with the hash for the app's own list and button, and without it for a plain list. */
const usesAppComponents = location.hash === '#kit';
const Button = usesAppComponents ? TouchableOpacity : Pressable;
const open = () => {};

/** A row like those of the markets. */
const PairRow = ({ base, price, change }: Pair) => {
  const style = useStyle(styles);
  return (
    <Button role="button" onPress={open} style={style.row}>
      <IconCoinMarket />
      <View style={style.name}>
        <Text style={style.base}>{base}</Text>
        <Text style={style.quote}>USDT</Text>
      </View>
      <Text style={style.base}>{price.toFixed(2)}</Text>
      <VolatileText value={change}>{`${change.toFixed(2)}%`}</VolatileText>
    </Button>
  );
};

const renderItem = ({ item }: { item: Pair }) => <PairRow {...item} />;
/**
 * Unique, as `base` contains the index.
 */
const keyOf = ({ base }: Pair) => base;

const Lists = () => (
  <View style={{ flex: 1 }}>
    {usesAppComponents ? (
      <RefreshFlatList
        data={pairs}
        renderItem={renderItem}
        keyExtractor={keyOf}
        refreshState={RefreshState.Idle}
        onHeaderRefresh={() => {}}
        onFooterRefresh={() => {}}
      />
    ) : (
      <FlashList data={pairs} renderItem={renderItem} keyExtractor={keyOf} />
    )}
  </View>
);

/**
 * Defined after `PairRow`, which only reads it when it renders.
 */
const styles = createStyles((t) => ({
  row: { height: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  name: { flex: 1 },
  base: { fontSize: 14, color: t.accent },
  quote: { fontSize: 11, color: t.secondary },
}));

// Rendering starts with `runApplication` below, so the dependencies are set before any row
// renders.
setDependenciesForTests(location.origin);
AppRegistry.registerComponent('lists', () => Lists);
AppRegistry.runApplication('lists', { rootTag: document.querySelector('#root') });
