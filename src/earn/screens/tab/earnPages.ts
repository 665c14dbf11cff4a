import type { ComponentType } from 'react';
import type { PlainMessageId } from '@/base/texts/translate';
import type { EarnPageName } from '@/earn/products/earnTabPages';
import { CardPage } from './CardPage';
import { DualPage } from './DualPage';
import { FMArbitragePage } from './FMArbitragePage';
import { FMStakingPage } from './FMStakingPage';
import { FSArbitrageV2 } from './FSArbitrageV2';

interface TabPage {
  title: PlainMessageId;
  Page: ComponentType;
}

/** Pages of the tab by their name in links, such as `fm_arbitrage` for savings. Their order is defined in `earnTabPages`. */
export const earnPages: Record<EarnPageName, TabPage> = {
  fm_arbitrage: { title: 'earn_tab_savings', Page: FMArbitragePage },
  arbitrage_v2: { title: 'earn_tab_arbitrage', Page: FSArbitrageV2 },
  dual_investment: { title: 'earn_tab_dual', Page: DualPage },
  staking: { title: 'earn_tab_staking', Page: FMStakingPage },
  CARD: { title: 'earn_tab_card', Page: CardPage },
};
