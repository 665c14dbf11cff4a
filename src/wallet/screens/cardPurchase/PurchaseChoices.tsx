/*
 * Shows two buttons side by side, for the coin to buy and for the payment currency; each opens a
 * sheet whose selection goes back through `onCoin` or `onFiat`. The parent owns both values. The
 * coins come from the shared `chainCoins` query, started as soon as the buttons appear and read
 * again inside the coin sheet, whereas the parent hands in the currencies.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { appSheet } from '@/component/sheet/appSheet';
import { useQuery } from '@/network/query/useQuery';
import { chainCoins, oneRowPerCoin } from '@/wallet/coins/chainCoins';
import { SelectSheet } from './SelectSheet';

/**
 * The label joins name and value, because an `aria-label` takes the place of the nested texts for
 * screen readers. Long texts are cut to one line each, which keeps both buttons equally high.
 */
const Choice = ({ name, value, onPress }: { name: string; value: string; onPress: () => void }) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity aria-label={`${name}: ${value}`} onPress={onPress} style={style.choice}>
      <View style={style.choiceTexts}>
        <Text numberOfLines={1} style={style.choiceName}>
          {name}
        </Text>
        <Text numberOfLines={1} style={style.choiceValue}>
          {value}
        </Text>
      </View>
      <ChevronDown size={20} color={secondary} />
    </TouchableOpacity>
  );
};

interface SheetProps {
  title: string;
  /**
   * The current choice, in the same form as the `type` that `onChange` receives.
   */
  value: string;
  /** Called with the `type` of the selected row: the name of the coin. */
  onChange: (type: string) => void;
}

/**
 * Until the coins are loaded, `data` is undefined and the placeholder offers the loading state, or
 * the error with a retry. The full name is omitted where it equals the coin name, so that a row
 * doesn't say the same thing twice.
 */
const CoinSheet = (props: SheetProps) => {
  const { data: coins, error, refetch } = useQuery(chainCoins);
  return (
    <SelectSheet
      {...props}
      data={
        coins &&
        oneRowPerCoin(coins).map(({ coinName, fullName }) => ({
          title: coinName,
          detail: fullName === coinName ? undefined : fullName,
          type: coinName,
        }))
      }
      placeholder={<ListLoadingOrError error={error} onRetry={() => void refetch()} />}
    />
  );
};

interface Props {
  coin: string;
  onCoin: (coin: string) => void;
  /**
   * Empty until a currency is known; the button shows `--` for it.
   */
  fiat: string;
  /** Undefined while loading. `type`: currency code, with which `onFiat` is called. */
  fiatList?: { title: string; detail?: string; type: string }[];
  onFiat: (fiat: string) => void;
}

/** Selects the coin to buy and the currency of the payment. */
export const PurchaseChoices = ({ coin, onCoin, fiat, fiatList, onFiat }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Loads the coins before the sheet opens.
  useQuery(chainCoins);
  const coinTitle = st('quick_buy_crypto_coin');
  const fiatTitle = st('quick_buy_crypto_pay_in');
  // The currency button does nothing until `fiatList` is there. The coin button opens its sheet at
  // once, since `CoinSheet` handles loading and errors itself.
  return (
    <View style={style.choices}>
      <Choice
        name={coinTitle}
        value={coin}
        onPress={() =>
          appSheet.push({ content: <CoinSheet title={coinTitle} value={coin} onChange={onCoin} /> })
        }
      />
      <Choice
        name={fiatTitle}
        value={fiat || '--'}
        onPress={() =>
          fiatList &&
          appSheet.push({
            content: <SelectSheet title={fiatTitle} data={fiatList} value={fiat} onChange={onFiat} />,
          })
        }
      />
    </View>
  );
};

/**
 * `flex: 1` gives both buttons the same width whatever their texts, and `choiceTexts` fills the
 * space that the arrow leaves.
 */
const styles = createStyles((t) => ({
  choices: { flexDirection: 'row', gap: 12 },
  choice: {
    flex: 1,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  choiceTexts: { flex: 1 },
  choiceName: { ...font.label, color: t.secondary },
  choiceValue: { ...font.large, fontWeight: '600', color: t.accent },
}));
