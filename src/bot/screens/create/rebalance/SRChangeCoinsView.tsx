/*
 * Lets the user choose the coins of a basket and divide 100% among them. It keeps no list of its
 * own: each action computes a complete new list from `coins`, or from a suggested basket, and
 * passes it to `onChange`. The pickers are observables that deliver keys, which
 * `sharesAfterChange` turns into coins with shares when the selection changes. Replacing a coin
 * keeps its share, and typing changes one share only, so the sum can be off until the user
 * corrects it.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { map, switchMap } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import {
  areSharesComplete,
  type CoinShare,
  equalShares,
  sharesAfterChange,
  sumOfShares,
} from '@/bot/rebalance/shares';
import { CoinsInMaintenance } from '@/bot/screens/create/components/CoinsInMaintenance';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { pickCoin, pickCoins } from '@/bot/screens/create/components/pickCoins';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { pickIndex } from './pickIndex';
import { ShareInput } from './ShareInput';

interface Props {
  /**
   * Keys must be unique, as they identify the coin to edit, replace or remove and also serve as
   * React keys of the rows.
   */
  coins: readonly CoinShare[];
  /**
   * Receives the whole new list, not just the coin that changed.
   */
  onChange: (coins: CoinShare[]) => void;
  /** Quote coin of all pairs. */
  quote: string;
  /** Minimum and maximum number of coins. */
  minCount: number;
  maxCount: number;
  /** The quote coin itself can have a share. */
  canKeepQuote?: boolean;
  /** Offers suggested baskets, which the app calls indexes. */
  hasIndexes?: boolean;
  /** Shows an error if the shares don't add up to 100%. */
  isSubmitted: boolean;
}

/** Form field of bots that invest in several coins, a basket: selects the coins and their shares. */
export const SRChangeCoinsView = ({ coins, onChange, isSubmitted, hasIndexes, ...pickerOptions }: Props) => {
  // Read from `pickerOptions` instead of the props, so that it also stays among the options for
  // the pickers. Here it decides whether coins can be removed: with a minimum of 2, a basket of
  // two coins has no remove buttons, and one of three has a button in each row.
  const { minCount } = pickerOptions;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Coins in maintenance only get a border in the error color. They stay in the basket and can
  // still be edited, replaced or removed.
  const keysInMaintenance = useMaintainSymbolList();
  // Keys of pairs, such as "BTC/USDT". That of the quote coin itself is "USDT/USDT".
  const keys = coins.map(({ key }) => key);
  const percents = coins.map(({ percent }) => percent);
  // The sum is visible from the beginning, but it is marked as wrong only after a submit, so a
  // basket that is still being filled in shows no error.
  const isIncomplete = isSubmitted && !areSharesComplete(percents);
  // All present keys are excluded, which prevents duplicates. The new coin takes over the position
  // and share of the old one: if "ETH/USDT" with 30 is replaced by "SOL/USDT", the latter has 30
  // and the other shares stay as they are.
  const replaceCoin = (replacedKey: string) =>
    pickCoin({ ...pickerOptions, excluded: keys }).subscribe((newKey) =>
      onChange(coins.map((coin) => (coin.key === replacedKey ? { ...coin, key: newKey } : coin))),
    );
  // The present coins are preselected, so the result is the complete new selection and not an
  // addition to it. The old coins are passed along because the new shares are derived from them.
  const openCoinPicker = () =>
    pickCoins({ ...pickerOptions, chosen: keys }).subscribe((selectedKeys) =>
      onChange(sharesAfterChange(selectedKeys, coins)),
    );
  /** Asks which coins of a suggested basket to take over. `isLimited`: no other coins are offered. */
  const pickCoinsOf = (suggestedCoins: readonly CoinShare[]) =>
    pickCoins({ ...pickerOptions, chosen: suggestedCoins.map(({ key }) => key), isLimited: true }).pipe(
      map((selectedKeys) => sharesAfterChange(selectedKeys, suggestedCoins)),
    );
  // `switchMap` leads from the chosen basket to the choice of its coins, so `onChange` is called
  // only after both steps have delivered a value. The result replaces the present coins and their
  // shares, which `pickCoinsOf` doesn't read.
  const openIndexPicker = () =>
    pickIndex(pickerOptions.quote).pipe(switchMap(pickCoinsOf)).subscribe(onChange);
  const shareEqually = () => {
    // Shares belong to the coins by position. The fallback to '' covers an index without a share,
    // which the type allows, and would show as an empty field.
    const shares = equalShares(coins.length);
    onChange(coins.map(({ key }, i) => ({ key, percent: shares[i] ?? '' })));
  };
  // Shares are percentages, but the formatter takes a fraction, so the sum is divided by 100 for
  // display: shares of 60 and 35.5 add up to 95.5, which is passed as 0.955.
  return (
    <View style={style.box}>
      <View style={style.header}>
        <Text style={style.title}>{st('rebalance_coins')}</Text>
        <TouchableOpacity role="button" onPress={shareEqually} style={style.link}>
          <Text style={style.linkText}>{st('rebalance_equal')}</Text>
        </TouchableOpacity>
      </View>
      {coins.map(({ key, percent }) => {
        const pair = SymbolDataProvider.getSymbol(key);
        // `split` returns at least one part, so the default only satisfies the type checker.
        const [base = ''] = key.split('/');
        // The quote coin itself has no pair and is therefore named after its key: "USDT/USDT"
        // gives "USDT".
        const name = pair?.baseDisplay ?? base;
        // With the coin's key instead of its index as the React key, the remaining rows keep their
        // input state when a coin above them is removed. A replaced coin gets a new row.
        return (
          <View key={key} style={[style.coin, keysInMaintenance.includes(key) && style.stopped]}>
            <TouchableOpacity
              role="button"
              aria-label={st('rebalance_replace', { coin: name })}
              onPress={() => replaceCoin(key)}
              style={style.swap}
            >
              <IconCoinMarket target={base} size={24} />
              <ChevronDown size={16} color={secondary} />
            </TouchableOpacity>
            <ShareInput
              label={name}
              percent={percent}
              onChange={(text) =>
                onChange(coins.map((coin) => (coin.key === key ? { key, percent: text } : coin)))
              }
            />
            {coins.length > minCount && (
              <TouchableOpacity
                role="button"
                aria-label={st('martingale_coin_remove', { coin: name })}
                onPress={() =>
                  onChange(
                    sharesAfterChange(
                      keys.filter((otherKey) => otherKey !== key),
                      coins,
                    ),
                  )
                }
                style={style.remove}
              >
                <X size={16} color={secondary} />
              </TouchableOpacity>
            )}
          </View>
        );
      })}
      <CoinsInMaintenance keys={keys} />
      <View style={style.header}>
        <Text style={style.note}>{st('rebalance_sum')}</Text>
        <Text style={[style.sum, isIncomplete && style.wrong]}>
          {num(sumOfShares(percents).div(100), { style: 'percent', precision: 2 })}
        </Text>
      </View>
      {isIncomplete && <FieldProblem text={st('rebalance_not_whole')} />}
      <VButton text={st('bot_create_coins')} onPress={openCoinPicker} />
      {hasIndexes && <LinkButton isSubtle text={st('rebalance_indexes')} onPress={openIndexPicker} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  // Leaves space for the label on the border of the next field.
  box: { gap: 12 },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  link: { minHeight: 44, justifyContent: 'center' },
  linkText: { ...font.body, color: t.secondary },
  stopped: { borderWidth: 1, borderRadius: corner.control, borderColor: t.error },
  coin: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  swap: { height: 44, flexDirection: 'row', alignItems: 'center' },
  remove: { width: 32, height: 44, alignItems: 'center', justifyContent: 'center' },
  note: { ...font.label, color: t.secondary },
  sum: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  wrong: { color: t.error },
}));
