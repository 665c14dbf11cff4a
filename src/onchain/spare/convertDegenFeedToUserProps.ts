// Spare: part of this area's interface, but no page uses it at present.

import type { WalletTrade } from '@/onchain/records/traders';
import { traderPageParams } from '@/onchain/trader/traderName';

/** Parameters for the page of the wallet that made a trade in a feed. */
export const convertDegenFeedToUserProps = ({
  maker,
  maker_info,
}: Pick<WalletTrade, 'maker' | 'maker_info'>) => traderPageParams(maker, maker_info);
