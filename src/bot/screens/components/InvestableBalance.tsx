import Plus from 'lucide-react-native/icons/circle-plus';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { InvestmentPart } from '@/bot/change/money/TransferableFunds';
import { useAmountAndShare } from '@/bot/orderSize/useAmountAndShare';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { ParamsList } from '@/component/row/ParamsList';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { coinName } from '@/market/pair/coinName';
import { balanceFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { AvailableBalanceItem, SwapFromType } from '@/wallet/views/AvailableBalanceItem';
import { BalanceUnknown } from '@/wallet/views/BalanceUnknown';
import { ConvertCoinNotice } from './ConvertCoinNotice';
import { FuturesFunds } from './FuturesFunds';

const dollar = 'USDT';

interface Props {
  coin: string;
  decimals: number;
  /** Amount in the input field. */
  value: string;
  /** Undefined while loading. If that takes long, a notice appears. */
  available?: string;
  /** A coin that the user can convert into `coin` for the investment, besides dollars. */
  convertibleCoin?: string;
  /** How the investment is divided, for bots with several coins. */
  shares?: readonly InvestmentPart[];
  onChange: (amount: string) => void;
  /** Closes the sheet before another page opens. */
  onLeave: () => void;
}

/** Available balance with a link to the deposit page. */
const BalanceWithDeposit = ({ coin, available, onLeave }: Pick<Props, 'coin' | 'available' | 'onLeave'>) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const availableText = num(available, { ...balanceFormat(available, coin), coin: coinName(coin) });
  const deposit = () => {
    onLeave();
    navigate('Deposit');
  };
  const depositLink = (
    <TouchableOpacity
      aria-label={`${availableText}, ${st('bot_create_deposit', { coin })}`}
      onPress={deposit}
      hitSlop={12}
      style={style.balance}
    >
      <Text style={style.amount}>{availableText}</Text>
      <Plus size={16} color={accent} />
    </TouchableOpacity>
  );
  const isDemoMoney = isVirtualSymbol(coin);
  return (
    <ParamsList
      data={[{ title: st('trade_available_margin'), value: isDemoMoney ? availableText : depositLink }]}
    />
  );
};

/** How the investment is divided among the coins of the bot, such as "BTC 60%, ETH 40%". */
const Allocation = ({ shares }: { shares: readonly InvestmentPart[] }) => {
  const st = useStr();
  const num = useNum();
  const shareTexts = shares.map(({ name, share }) => {
    const percent = num(share, { style: 'percent', precision: 1, rounding: 'half_up' });
    return `${name} ${percent}`;
  });
  return (
    <ParamsList
      data={[
        {
          title: st('portfolio_allocation_tip_modal_title'),
          explanation: st('portfolio_allocation_tip_modal_desc'),
          value: shareTexts.join(', '),
        },
      ]}
    />
  );
};

/**
 * Balance that the user can add to a running bot, in the bot's `coin`. Users who have too little of it can convert dollars or the
 * `convertibleCoin` into it here.
 */
export const InvestableBalance = (props: Props) => {
  const { coin, decimals: precision, value, available, convertibleCoin, shares, onChange, onLeave } = props;
  const st = useStr();
  const style = useStyle(styles);
  /** Whether the user prefers a slider or buttons. */
  const kind = useAppPreferences('percentageRateSetting');
  // Pair for converting dollars into the bot's coin, such as SOL/USDT. Undefined if the bot's coin is the dollar itself.
  const dollarPair = useSymbol(coin, dollar, coin !== dollar);
  const field = { text: value, onChange, decimals: precision };
  const { share, setShare } = useAmountAndShare(field, { balance: available ?? 0 });
  const enterReceivedAmount = (received: string) =>
    onChange(new SafeDecimal(received).toDecimalPlaces(precision, SafeDecimal.ROUND_FLOOR).toFixed());
  return (
    <View style={style.funds}>
      <FractionPicker
        label={st('trade_available_margin')}
        share={share}
        kind={kind}
        disabled={!Number(available)}
        onChange={setShare}
      />
      {dollarPair ? (
        <AvailableBalanceItem
          symbol={dollarPair}
          // For analytics, which count all bots as grids here.
          from={SwapFromType.grid_v4}
          available={available}
          // The coin of the balance, also if that isn't the quote coin of the pair.
          quoteDisplay={dollarPair.baseDisplay}
          onSuccess={enterReceivedAmount}
        />
      ) : (
        <BalanceWithDeposit {...{ coin, available, onLeave }} />
      )}
      <FuturesFunds coin={coin} amount={value} available={available} />
      {available === undefined && <BalanceUnknown />}
      {convertibleCoin !== undefined && (
        <ConvertCoinNotice base={convertibleCoin} quote={coin} onReceived={enterReceivedAmount} />
      )}
      {shares && shares.length > 1 && <Allocation shares={shares} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  funds: { gap: 4 },
  balance: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  amount: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
