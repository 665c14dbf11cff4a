import { navigate } from '@/base/route/navigation';
import type { PlainMessageId } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { openWithSource } from '@/futures/open/oneClick/openWithSource';
import { defaultFutureSymbol } from '@/market/selection/defaultSymbols';
import type { Bonus, BonusFamily } from './bonuses';
import type { BonusSupportType } from './terms';

interface Family {
  /** Values of a bonus's `support_type` that belong to this family. */
  supportTypes: readonly BonusSupportType[];
  /** What can be opened with its bonuses. */
  name: PlainMessageId;
  /** Title of the button that calls `use`. */
  useText: PlainMessageId;
  /** Opens the form in which a bonus can be used. */
  use: (bonus: Bonus) => void;
  /** Opens the list of the user's bonuses of this family. */
  openDetails: () => void;
  /** Opens the bot or position for which a bonus was used. */
  openOrder: (orderId: string) => void;
}

/** What bonuses can be used for: grid bots, and futures positions opened with one click. */
export const bonusFamilies: Record<BonusFamily, Family> = {
  future_grid: {
    supportTypes: ['copy_future_grid', 'future_grid_competition_s8'],
    name: 'bonus_family_grid',
    useText: 'bonus_use_grid',
    use: (bonusInfo) => navigate('G4FBonusAiCreateOrder', { bonusInfo }),
    openDetails: () => navigate('GridV4FuturesBonusDetailsPage'),
    openOrder: (orderId) =>
      navigate('gridV4FuturesDetail', { orderId, orderType: ExchangeOrderType.gridV4Futures }),
  },
  futures_lite: {
    supportTypes: ['open_futures_lite'],
    name: 'bonus_family_lite',
    useText: 'bonus_use_lite',
    use: ({ bonus_id, bonus_amount }) =>
      void openWithSource({ type: 'bonus', id: bonus_id, amount: bonus_amount }, defaultFutureSymbol.symbol),
    openDetails: () => navigate('SFBonusListPage'),
    openOrder: (orderId) => navigate('SimpleFutureDetail', { orderId }),
  },
};

/** Unknown types count as bonuses for grid bots. */
export const familyOf = ({ support_type }: Pick<Bonus, 'support_type'>): Family =>
  Object.values(bonusFamilies).find(({ supportTypes }) =>
    supportTypes.some((supportType) => supportType === support_type),
  ) ?? bonusFamilies.future_grid;
