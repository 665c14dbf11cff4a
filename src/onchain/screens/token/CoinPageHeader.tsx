import { View } from 'react-native';
import type { TokenDetail } from '@/onchain/records/tokens';
import { CoinInfoCard } from './CoinInfoCard';
import { TokenHead } from './TokenHead';
import { TokenKline } from './TokenKline';

/** Header of a token's page: price, chart and key figures. */
export const CoinPageHeader = ({ token }: { token: TokenDetail }) => (
  <View>
    <TokenHead token={token} />
    <TokenKline token_address={token.token_address} name={token.symbol} />
    <CoinInfoCard token={token} />
  </View>
);
