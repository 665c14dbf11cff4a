import Bot from 'lucide-react-native/icons/bot';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import { View } from 'react-native';
import { navigate, navigateTo } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { holdingName } from '@/bot/kinds/holdingNames';
import { botCoinOf, botNameOf } from '@/bot/views/botName';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { balanceFormat, gainRounding } from '@/network/number/moneyFormat';
import { roundedSum } from '@/network/number/roundedSum';
import { botGroups, MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import type { InvestmentDisplayRow } from '@/wallet/balances/displayRows';
import { useTrialFund } from '@/wallet/balances/trialFunds';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { BalanceRow } from './BalanceRow';
import { useBotOfBalance } from './useBotOfBalance';
import { useProductOfBalance } from './useProductOfBalance';

/** The server counts manual spot orders among the bots. The app lists them on the spot page, not in the list of bots. */
const isManualOrder = ({ hm_order_type: type }: InvestmentDisplayRow) => type === MainGroupTypeEnum.spot_lite;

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
  row: InvestmentDisplayRow;
  /** Group of the balance, such as `trading_bot`. */
  group: string;
}

/** Money in a bot, a manual order or an earn product. Opens the tab where these are managed. */
export const InvestmentHoldingRow = ({ row, group }: Props) => {
  const isInBotGroup = botGroups.has(group);
  // Repeated dual investments are bots, although they are listed among the earn products.
  const isBot = isInBotGroup || row.hm_order_type === ExchangeOrderType.dual_auto;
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
  // Only for arbitrage products (`fsa`): all of them use the same coin, so without a name their rows would look alike.
  const productName = useProductOfBalance(
    String(row.hm_order_id),
    !isBot && row.hm_order_type === ExchangeOrderType.fsa,
  );
  const name = bot ? botNameOf(bot) : productName;
  const kind = st(holdingName(row.hm_order_type));
  const amount =
    invested === undefined ? '--' : hide(num(invested, { ...balanceFormat(invested, coin), coin: unit }));
  const displayedProfit =
    profit === undefined
      ? undefined
      : {
          value: profit,
          // Rounded as on the card of the bot.
          text: hide(
            num(roundedSum(profit), { ...balanceFormat(profit, coin), ...gainRounding, coin: unit }),
          ),
        };
  const open = () => {
    if (isManualOrder(row)) openSpotOrders();
    else if (isInBotGroup) navigateTo('TRADE');
    else openEarning(row);
  };
  return (
    <BalanceRow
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
      change={displayedProfit}
      notes={
        trialFund && [
          st('assets_lent', { value: balanceText(trialFund.init_balance, trialFund.coin ?? coin) }),
        ]
      }
      onPress={open}
    />
  );
};

const styles = createStyles((t) => ({
  disc: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
}));
