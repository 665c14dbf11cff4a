/*
 * Lists coins to sell under up to three titles by value, each row with the coin's worth and
 * balance. Rows that can be sold work as checkboxes, while the others state what prevents the
 * sale. The selection is held by the parent as a set of excluded coins: a row is on unless its
 * coin is in the set, and a press only reports the coin through `onToggle`.
 */
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckboxIcon } from '@/component/choice/CheckboxIcon';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { CoinToSell } from '@/wallet/moveToUS/coinsToSell';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** Texts for the results of `saleProblemOf`. */
const obstacles = {
  noMarket: 'move_no_market',
  noPrice: 'move_no_price',
  tooLittle: 'move_too_little',
} as const;
/** Titles of the `valueGroups`, which `coinsToSell` creates. */
const groupTitles: PlainMessageId[] = ['move_large', 'move_middle', 'move_small'];

/**
 * A coin without an `obstacle` can be selected. The type allows only keys of `obstacles`, so each
 * reason has a text.
 */
export interface OfferedCoin extends CoinToSell {
  obstacle?: keyof typeof obstacles;
}

interface RowProps {
  offered: OfferedCoin;
  isSelected: boolean;
  onPress: () => void;
}

const CoinRow = ({ offered: { coin, available, worth, obstacle }, isSelected, onPress }: RowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText, balanceText } = useAmountFormatters();
  const name = SymbolDataProvider.getCoinDisplay(coin);
  const content = (
    <>
      <IconCoinMarket type="coin" target={coin} size={32} />
      <View style={style.words}>
        <Text style={style.name}>{name}</Text>
        {obstacle && <Text style={style.caption}>{st(obstacles[obstacle])}</Text>}
      </View>
      <View style={style.figures}>
        <Text style={style.name}>{valueText(worth)}</Text>
        <Text style={style.caption}>{balanceText(available, coin)}</Text>
      </View>
    </>
  );
  // A coin that can't be sold gets a plain row without a press handler, and an empty space where
  // the checkbox would be. `isSelected` is ignored here. It is true for such a coin too unless the
  // coin is excluded, so it doesn't by itself mean that the coin will be sold.
  if (obstacle)
    return (
      <View style={style.row}>
        {content}
        <View style={style.checkboxSpace} />
      </View>
    );
  return (
    <TouchableOpacity role="checkbox" aria-checked={isSelected} onPress={onPress} style={style.row}>
      {content}
      <CheckboxIcon isOn={isSelected} />
    </TouchableOpacity>
  );
};

interface Props {
  /** Coins grouped by value, highest first. */
  valueGroups: readonly OfferedCoin[][];
  /** Coins that the user has deselected. */
  excludedCoins: ReadonlySet<string>;
  onToggle: (coin: string) => void;
}

/** Coins that the edition for the United States doesn't support. All that can be sold are selected by default. */
export const CoinsToSell = ({ valueGroups, excludedCoins, onToggle }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Titles and groups are matched by position, so `groupTitles` must keep the order of
  // `valueGroups`. A group beyond the third would have no title and wouldn't be drawn.
  return groupTitles.map((groupName, index) => {
    // A missing group counts as empty, and empty groups lose their title as well. If the middle
    // one of three groups is empty, only the first and third titles appear.
    const coins = valueGroups[index] ?? [];
    return (
      coins.length > 0 && (
        <View key={groupName}>
          <Text style={style.groupName}>{st(groupName)}</Text>
          {coins.map((offered) => (
            <CoinRow
              key={offered.coin}
              offered={offered}
              isSelected={!excludedCoins.has(offered.coin)}
              onPress={() => onToggle(offered.coin)}
            />
          ))}
        </View>
      )
    );
  });
};

/**
 * Digits of equal width keep the values and balances of different rows aligned at the right edge.
 */
const styles = createStyles((t) => ({
  groupName: { paddingHorizontal: 16, paddingTop: 12, ...font.label, color: t.secondary },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  words: { flex: 1, gap: 2 },
  figures: { alignItems: 'flex-end', gap: 2 },
  name: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  caption: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  checkboxSpace: { width: 16 },
}));
