import type { WalletTrade } from '@/onchain/records/traders';
import type { ListKind } from '@/onchain/screens/lists/WalletList';
import { WalletDegenCard } from '@/onchain/views/trader/WalletDegenCard';

const keyOf = ({ trade_id }: WalletTrade) => trade_id;
const Row = ({ item }: { item: WalletTrade }) => <WalletDegenCard trade={item} />;

/** What wallets that trade well do. */
export const tradeFeed: ListKind<WalletTrade> = { keyOf, Row, none: 'onchain_feed_none' };
/** What those do whom the user follows. */
export const followedFeed: ListKind<WalletTrade> = { keyOf, Row, none: 'onchain_feed_followed_none' };
