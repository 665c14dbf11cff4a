import Bot from 'lucide-react-native/icons/bot';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { navigate, navigateTo } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { holdingName } from '@/bot/kinds/holdingNames';
import { botCoinOf, botNameOf } from '@/bot/views/botName';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { VolatileText } from '@/component/text/VolatileText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { balanceFormat, gainRounding } from '@/network/number/moneyFormat';
import { roundedSum } from '@/network/number/roundedSum';
import type { Numeric } from '@/network/number/SafeDecimal';
import { botGroups, cardGroups, MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { frozenParts } from '@/wallet/balances/frozenParts';
import {
  type CoinDisplayRow,
  type DisplayRow,
  type InvestmentDisplayRow,
  isCoinDisplayRow,
} from '@/wallet/balances/sections';
import { useTrialFund } from '@/wallet/balances/trialFunds';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import type { AssetProfit } from '@/wallet/worth/assetProfit';
import { useBotOfBalance } from './useBotOfBalance';
import { useProductOfBalance } from './useProductOfBalance';

interface RowProps {
  icon: ReactNode;
  name: string;
  amount: string;
  value: string;
  /** Profit or loss, as text and as a number for its color. `null` if the group has none, `undefined` if unknown. */
  change?: { text: string; value: Numeric } | null;
  /** Explains frozen parts of the balance. */
  notes?: readonly string[];
  onPress: () => void;
}

const Row = ({ icon, name, amount, value, change, notes, onPress }: RowProps) => {
  const style = useStyle(styles);
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      {icon}
      <View style={style.lines}>
        <View style={style.line}>
          <Text numberOfLines={2} style={[style.name, style.start]}>
            {name}
          </Text>
          <Text style={style.name}>{value}</Text>
        </View>
        <View style={style.line}>
          <Text style={[style.small, style.start]}>{amount}</Text>
          {change && Number(change.value) ? (
            <VolatileText value={Number(change.value)} style={style.change}>
              {change.text}
            </VolatileText>
          ) : (
            <Text style={style.small}>{change === null ? '' : (change?.text ?? '--')}</Text>
          )}
        </View>
        {notes?.map((note) => (
          <Text key={note} style={style.small}>
            {note}
          </Text>
        ))}
      </View>
    </TouchableOpacity>
  );
};

interface CoinProps {
  group: string;
  row: CoinDisplayRow;
  profit?: AssetProfit;
  onPress: () => void;
}

const CoinHoldingRow = ({ group, row, profit, onPress }: CoinProps) => {
  const st = useStr();
  const num = useNum();
  const { valueText, balanceText } = useAmountFormatters();
  // Meme coins show the profit since the purchase, others the change within a day.
  const change = group === MainGroupTypeEnum.snarlow ? profit?.profitRatio : row.change_24h_percent;
  const displayedChange = () => {
    // Balances of payment cards show no price change.
    if (cardGroups.has(group)) return null;
    if (change === undefined) return undefined;
    return {
      // Rounded towards 0, smaller changes read 0.00%, so they get a neutral color.
      value: Math.abs(Number(change)) < 0.0001 ? 0 : change,
      text: num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }),
    };
  };
  return (
    <Row
      icon={<IconCoinMarket target={row.coin} size={32} />}
      name={SymbolDataProvider.getCoinDisplay(row.originCoin ?? row.coin)}
      amount={balanceText(row.totalAmount, row.coin)}
      // Despite its name, the value of the whole balance.
      value={valueText(row.price_in_usd)}
      change={displayedChange()}
      // Users already know about their own orders.
      notes={frozenParts(row)
        .filter(({ key }) => key !== 'frozen_by_order')
        .map(({ reason, frozen }) => `${st(reason)} · ${balanceText(frozen, row.coin)}`)}
      onPress={onPress}
    />
  );
};

/** Manual orders aren't in the list of bots. */
const isManualOrder = ({ hm_order_type: type }: InvestmentDisplayRow) => type === MainGroupTypeEnum.spot_lite;

interface InvestmentProps {
  row: InvestmentDisplayRow;
  isBot: boolean;
  onPress: () => void;
}

const InvestmentRow = ({ row, isBot, onPress }: InvestmentProps) => {
  const style = useStyle(styles);
  const { accentSub } = useTheme();
  const Icon = isBot ? Bot : PiggyBank;
  const st = useStr();
  const num = useNum();
  const { valueText, balanceText, hide } = useAmountFormatters();
  const { investment_token: coin = '', investment_amount: invested, profit } = row;
  const unit = SymbolDataProvider.getCoinDisplay(coin);
  const bot = useBotOfBalance(String(row.hm_order_id), isBot && !isManualOrder(row));
  const botCoin = bot && botCoinOf(bot);
  const trialFund = useTrialFund(String(row.hm_order_id));
  // All arbitrage products use the same coin, so their rows need the product's name.
  const productName = useProductOfBalance(
    String(row.hm_order_id),
    !isBot && row.hm_order_type === ExchangeOrderType.fsa,
  );
  const name = bot ? botNameOf(bot) : productName;
  const kind = st(holdingName(row.hm_order_type));
  const amount =
    invested === undefined ? '--' : hide(num(invested, { ...balanceFormat(invested, coin), coin: unit }));
  return (
    <Row
      icon={
        botCoin ? (
          <IconCoinMarket target={botCoin} size={32} />
        ) : (
          <View style={style.disc}>
            <Icon size={18} color={accentSub} strokeWidth={1.75} />
          </View>
        )
      }
      name={name ?? kind}
      amount={name ? `${kind} · ${amount}` : amount}
      value={valueText(row.totalValue)}
      change={
        profit === undefined
          ? undefined
          : {
              value: profit,
              // Rounded as on the card of the bot.
              text: hide(
                num(roundedSum(profit), { ...balanceFormat(profit, coin), ...gainRounding, coin: unit }),
              ),
            }
      }
      notes={
        trialFund && [
          st('assets_lent', { value: balanceText(trialFund.init_balance, trialFund.coin ?? coin) }),
        ]
      }
      onPress={onPress}
    />
  );
};

// Names of tabs: `TRADE` has the bots, `TRADE_MANUAL` is for trading, and `ARBITRAGE` has earn products and payment cards.
const runningDualProducts = { screen: 'dual_investment', params: { part: 'dual_page_running' } };
/** Page of the earn tab for each type of earn product. */
const earnPages: Partial<Record<string, object>> = {
  dual: runningDualProducts,
  dual_trial: runningDualProducts,
  dual_auto: runningDualProducts,
  flexible_deposit: { screen: 'fm_arbitrage' },
  staking: { screen: 'staking' },
};
const openEarning = ({ hm_order_type: type, hm_order_id }: InvestmentDisplayRow) => {
  if (type === 'structured_lend') navigate('StructuredLendOrderPage');
  else if (type === 'dual_managed') navigate('ManagedDualProducts');
  else if (type === ExchangeOrderType.dual_auto && typeof hm_order_id === 'string')
    navigate('DualCoinFMDetails', { hm_order_id });
  else navigateTo('ARBITRAGE', earnPages[String(type)]);
};

/** Same as `navigateTo('TRADE_MANUAL', …)`, but TypeScript checks the parameters. */
const openSpotOrders = () =>
  navigate('main', {
    screen: 'TRADE_MANUAL',
    params: { screen: 'manual', params: { initSubTab: 'limitMarket', pairs: 'all' } },
  });

interface Props {
  group: string;
  row: DisplayRow;
  profit?: AssetProfit;
}

/** Row for a balance in any account. */
export const HoldingRow = ({ group, row, profit }: Props) => {
  const isBot = botGroups.has(group);
  // Bots and earn products are managed on their own tabs.
  if (!isCoinDisplayRow(row)) {
    const openInvestment = () => {
      if (isManualOrder(row)) openSpotOrders();
      else if (isBot) navigateTo('TRADE');
      else openEarning(row);
    };
    return (
      <InvestmentRow
        row={row}
        // Repeated dual investments are bots, although they are listed among the earn products.
        isBot={isBot || row.hm_order_type === ExchangeOrderType.dual_auto}
        onPress={openInvestment}
      />
    );
  }
  const open = () => {
    // `position`: the futures account.
    if (group === MainGroupTypeEnum.position) navigateTo('TRADE_MANUAL');
    else if (cardGroups.has(group))
      navigateTo('ARBITRAGE', {
        screen: 'CARD',
        card_type: group === MainGroupTypeEnum.master_card ? 'MASTER' : 'VISA',
      });
    else navigate('SpotCoinOverView', { coin: row.coin });
  };
  return <CoinHoldingRow group={group} row={row} profit={profit} onPress={open} />;
};

const styles = createStyles((t) => ({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  disc: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  lines: { flex: 1, gap: 2 },
  // Each line has its own column widths, so that a long value doesn't shorten the amount below it.
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  start: { flexShrink: 1 },
  name: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  change: { ...font.label, flexShrink: 0, fontVariant: ['tabular-nums'] },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
