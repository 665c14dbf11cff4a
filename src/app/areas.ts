import { accountArea } from '@/account/area';
import type { Area } from '@/base/route/defineArea';
import { botArea } from '@/bot/area';
import { cardArea } from '@/card/area';
import { communityArea } from '@/community/area';
import { earnArea } from '@/earn/area';
import { futuresArea } from '@/futures/area';
import { homeArea } from '@/home/area';
import { marketArea } from '@/market/area';
import { onchainArea } from '@/onchain/area';
import { rewardsArea } from '@/rewards/area';
import { settingsArea } from '@/settings/area';
import { walletArea } from '@/wallet/area';
import { shellArea } from './area';

/** Every area of the app. A new one is added here, a new page in its own area's card. */
export const areas: Area[] = [
  shellArea,
  accountArea,
  settingsArea,
  marketArea,
  homeArea,
  walletArea,
  onchainArea,
  botArea,
  futuresArea,
  earnArea,
  cardArea,
  communityArea,
  rewardsArea,
];
