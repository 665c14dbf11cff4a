import { navigate } from '@/base/route/navigation';
import type { PlainMessageId } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { openWithFunding } from '@/futures/open/openWithFunding';
import { defaultFutureSymbol } from '@/market/selection/defaultSymbols';
import type { Bonus, BonusFamily } from './bonuses';
import { BonusSupportType } from './terms';

interface Family {
  /** What its bonuses open. */
  name: PlainMessageId;
  useText: PlainMessageId;
  /** Where an order is made that a bonus pays for. */
  use: (bonus: Bonus) => void;
  /** Where the user's bonuses of this family stand. */
  openDetails: () => void;
  openOrder: (orderId: string) => void;
}

/** What bonuses can pay for. */
export const bonusFamilies: Record<BonusFamily, Family> = {
  future_grid: {
    name: 'bonus_family_grid',
    useText: 'bonus_use_grid',
    use: (bonusInfo) => navigate('G4FBonusAiCreateOrder', { bonusInfo }),
    openDetails: () => navigate('GridV4FuturesBonusDetailsPage'),
    openOrder: (orderId) =>
      navigate('gridV4FuturesDetail', { orderId, orderType: ExchangeOrderType.gridV4Futures }),
  },
  futures_lite: {
    name: 'bonus_family_lite',
    useText: 'bonus_use_lite',
    use: ({ bonus_id, bonus_amount }) =>
      void openWithFunding(
        { source: 'bonus', id: bonus_id, amount: bonus_amount },
        defaultFutureSymbol.symbol,
      ),
    openDetails: () => navigate('SFBonusListPage'),
    openOrder: (orderId) => navigate('SimpleFutureDetail', { orderId }),
  },
};

export const familyOf = ({ support_type }: Pick<Bonus, 'support_type'>): Family =>
  bonusFamilies[support_type === BonusSupportType.open_futures_lite ? 'futures_lite' : 'future_grid'];
