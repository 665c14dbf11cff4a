import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useWalletFormatters } from '@/onchain/amounts';
import type { WalletBalance } from '@/onchain/records/ownWallet';
import { Change } from '@/onchain/views/Change';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';
import { TokenName } from '@/onchain/views/token/TokenName';
import { RowFigures, TokenRow } from '@/onchain/views/token/TokenRow';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { useCoinListSortMethod } from './coinSorting';

/** A token in the user's wallet. If the list is sorted by profit or cost, that replaces the value. */
export const WalletCoinItem = ({ item }: { item: WalletBalance }) => {
  const format = useWalletFormatters();
  const { valueText, hide } = useAmountFormatters();
  const { key } = useCoinListSortMethod();
  // `price_24h` is the change of the price within a day, in percent.
  const { token_address, price, price_24h, balance, value, cost, pnl } = item;
  return (
    <TokenRow onPress={() => navigate('WalletCoinDetailPage', { token_address })} style={{ gap: 8 }}>
      <TokenName token={item} />
      <RowFigures detail={<Change percent={price_24h} />}>
        <Text style={{ fontWeight: '400' }}>{format.ownPrice(price)}</Text>
      </RowFigures>
      <RowFigures detail={hide(format.roughly(balance))} style={{ width: 112 }}>
        {key === 'pnl' ? (
          <ColoredProfit value={pnl}>{valueText(pnl, { sign: 'always' })}</ColoredProfit>
        ) : (
          valueText(key === 'cost' ? cost : value)
        )}
      </RowFigures>
    </TokenRow>
  );
};
