import { useStr } from '@/base/texts/translate';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { GridOrders } from './GridOrders';
import { RoundOrders } from './RoundOrders';

/** Open orders of a bot. */
export const OpenOrdersTab = (props: TabProps) => {
  const st = useStr();
  // The orders would reveal the range, which the leader hides.
  if (areRangesHidden(props.bot))
    return <EmptyComponent text={st('share_grid_prviacy_option')} style={{ paddingTop: 96 }} />;
  // `round`: the steps in which a martingale bot builds up its position.
  return detailOf(props.bot).openOrders === 'round' ? <RoundOrders {...props} /> : <GridOrders {...props} />;
};
