import { navigate } from '@/base/route/navigation';
import { useFigures } from '../../amounts';
import type { WalletToken } from '../../records/tokens';
import { Change } from '../../views/Change';
import { TokenName } from '../../views/token/TokenName';
import { RowFigures, TokenRow } from '../../views/token/TokenRow';

interface Props {
  token: WalletToken;
  onOpen?: () => void;
}

/** A token that was found: its contract tells it from those that only bear its name. */
export const SearchCoinItem = ({ token, onOpen }: Props) => {
  const { ownPrice } = useFigures();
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
