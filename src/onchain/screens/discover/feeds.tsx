import type { WalletTrade } from '@/onchain/records/traders';
import type { ListKind } from '@/onchain/screens/lists/WalletList';
import { WalletDegenCard } from '@/onchain/views/trader/WalletDegenCard';

const keyOf = ({ trade_id }: WalletTrade) => trade_id;
const Row = ({ item }: { item: WalletTrade }) => <WalletDegenCard trade={item} />;

// How the lists show their trades. The pages load them.

/** Trades of successful wallets. */
export const tradeFeed: ListKind<WalletTrade> = { keyOf, Row, emptyState: 'onchain_feed_none' };
/** Trades of followed wallets. */
export const followedFeed: ListKind<WalletTrade> = { keyOf, Row, emptyState: 'onchain_feed_followed_none' };
