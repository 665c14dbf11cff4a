import type { TabProps } from '@/bot/detail/BotDetail';
import { detailOf } from '../botDetails';
import { GridOrders } from './GridOrders';
import { RoundOrders } from './RoundOrders';

/** What a bot has waiting at the market. */
export const OpenOrdersTab = (props: TabProps) =>
  detailOf(props.bot).openOrders === 'round' ? <RoundOrders {...props} /> : <GridOrders {...props} />;
