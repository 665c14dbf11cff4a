import { View } from 'react-native';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { CoinInfoCard } from './CoinInfoCard';
import { TokenHeader } from './TokenHeader';
import { TokenKline } from './TokenKline';

/** Header of a token's page: price, chart and key figures. */
export const CoinPageHeader = ({ token }: { token: TokenDetail }) => (
  <View>
    <TokenHeader token={token} />
    <TokenKline token_address={token.token_address} name={token.symbol} />
    <CoinInfoCard token={token} />
  </View>
);
