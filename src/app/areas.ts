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

/** All areas of the app. Add new areas here, and new pages in their area's `area.ts`. */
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
