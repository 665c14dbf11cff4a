import { StackActions } from '@react-navigation/native';
import { navigationContainerRef } from '@/base/route/navigation';

/** To a card, past all pages on which it was ordered: none of them stands behind it. */
export const leaveApplication = (card_id?: string) =>
  navigationContainerRef.dispatch(
    StackActions.popTo('main', { screen: 'ARBITRAGE', params: { screen: 'CARD', card_id } }),
  );
