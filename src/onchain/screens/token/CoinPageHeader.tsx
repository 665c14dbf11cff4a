import { View } from 'react-native';
import type { TokenDetail } from '@/onchain/records/tokens';
import { CoinInfoCard } from './CoinInfoCard';
import { TokenHead } from './TokenHead';
import { TokenKline } from './TokenKline';

/** What every visit of a token begins with: what it costs, how that came about, and what it weighs. */
export const CoinPageHeader = ({ token }: { token: TokenDetail }) => (
  <View>
    <TokenHead token={token} />
    <TokenKline token_address={token.token_address} name={token.symbol} />
    <CoinInfoCard token={token} />
  </View>
);
