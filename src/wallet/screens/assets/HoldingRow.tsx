import { navigate, navigateTo } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { cardGroups, MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import {
  balanceValueOf,
  type CoinDisplayRow,
  type DisplayRow,
  isCoinDisplayRow,
} from '@/wallet/balances/displayRows';
import { frozenParts } from '@/wallet/balances/frozenParts';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import type { AssetProfit } from '@/wallet/worth/assetProfit';
import { BalanceRow } from './BalanceRow';
import { InvestmentHoldingRow } from './InvestmentHoldingRow';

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
  // Meme coins, whose group is `snarlow`, show the profit since the purchase. Others show the change within a day.
  const change = group === MainGroupTypeEnum.snarlow ? profit?.profitRatio : row.change_24h_percent;
  const displayedChange = () => {
    // Balances of payment cards have no price change: `BalanceRow` shows nothing for `null`.
    if (cardGroups.has(group)) return null;
    // Unknown: `BalanceRow` shows "--".
    if (change === undefined) return undefined;
    return {
      // Rounded towards 0, smaller changes read 0.00%, so they get a neutral color.
      value: Math.abs(Number(change)) < 0.0001 ? 0 : change,
      text: num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }),
    };
  };
  return (
    <BalanceRow
      icon={<IconCoinMarket target={row.coin} size={32} />}
      name={SymbolDataProvider.getCoinDisplay(row.originCoin ?? row.coin)}
      amount={balanceText(row.totalAmount, row.coin)}
      value={valueText(balanceValueOf(row))}
      change={displayedChange()}
      // Users already know about their own orders.
      notes={frozenParts(row)
        .filter(({ key }) => key !== 'frozen_by_order')
        .map(({ reason, frozen }) => `${st(reason)} · ${balanceText(frozen, row.coin)}`)}
      onPress={onPress}
    />
  );
};

interface Props {
  group: string;
  row: DisplayRow;
  profit?: AssetProfit;
}

/** Row for a balance in any account. */
export const HoldingRow = ({ group, row, profit }: Props) => {
  if (!isCoinDisplayRow(row)) return <InvestmentHoldingRow group={group} row={row} />;
  const open = () => {
    // `position`: the futures account.
    if (group === MainGroupTypeEnum.position) navigateTo('TRADE_MANUAL');
    // Despite its name, this tab also has the payment cards.
    else if (cardGroups.has(group))
      navigateTo('ARBITRAGE', {
        screen: 'CARD',
        card_type: group === MainGroupTypeEnum.master_card ? 'MASTER' : 'VISA',
      });
    else navigate('SpotCoinOverView', { coin: row.coin });
  };
  return <CoinHoldingRow group={group} row={row} profit={profit} onPress={open} />;
};
