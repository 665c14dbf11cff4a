import type { ComponentType } from 'react';
import type { ArbitrageRouterName } from '@/base/route/names';
import type { PlainMessageId } from '@/base/texts/translate';
import { CardPage } from './CardPage';
import { DualPage } from './DualPage';
import { FMArbitragePage } from './FMArbitragePage';
import { FMStakingPage } from './FMStakingPage';
import { FSArbitrageV2 } from './FSArbitrageV2';

interface TabPage {
  title: PlainMessageId;
  Page: ComponentType;
}

/** The pages of the tab, the plainest first, by the names under which links and the phone keep them. */
export const earnPages = {
  fm_arbitrage: { title: 'earn_tab_savings', Page: FMArbitragePage },
  arbitrage_v2: { title: 'earn_tab_arbitrage', Page: FSArbitrageV2 },
  dual_investment: { title: 'earn_tab_dual', Page: DualPage },
  staking: { title: 'earn_tab_staking', Page: FMStakingPage },
  CARD: { title: 'earn_tab_card', Page: CardPage },
} satisfies Partial<Record<keyof typeof ArbitrageRouterName | 'CARD', TabPage>>;
export type EarnPageName = keyof typeof earnPages;

export const isEarnPage = (name: string): name is EarnPageName => Object.hasOwn(earnPages, name);
