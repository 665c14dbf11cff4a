import { navigate } from '@/base/route/navigation';
import { useWalletFormatters } from '@/onchain/amounts';
import type { WalletToken } from '@/onchain/records/tokens';
import { Change } from '@/onchain/views/Change';
import { TokenName } from '@/onchain/views/token/TokenName';
import { RowFigures, TokenRow } from '@/onchain/views/token/TokenRow';

interface Props {
  token: WalletToken;
  onOpen?: () => void;
}

/**
 * A search result. `TokenName` also shows the contract, as other tokens can have the same name. `price_24h` is the change of the
 * price in percent.
 */
export const SearchCoinItem = ({ token, onOpen }: Props) => {
  const { ownPrice } = useWalletFormatters();
  const open = () => {
    onOpen?.();
    navigate('WalletCoinDetailPage', { token_address: token.token_address });
  };
  return (
    <TokenRow onPress={open}>
      <TokenName token={token} />
      <RowFigures detail={<Change percent={token.price_24h} />}>{ownPrice(token.price)}</RowFigures>
    </TokenRow>
  );
};
