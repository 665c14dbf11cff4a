import type { WalletTrade } from '@/onchain/records/traders';
import type { ListKind } from '@/onchain/screens/lists/WalletList';
import { WalletDegenCard } from '@/onchain/views/trader/WalletDegenCard';

/** Trades of successful or followed wallets. The pages load them. */
export const tradeFeed: ListKind<WalletTrade> = {
  keyOf: ({ trade_id }) => trade_id,
  Row: ({ item }) => <WalletDegenCard trade={item} />,
};
