import { useStr } from '@/base/texts/translate';
import { hidesRanges } from '@/bot/card/pageOfBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { GridOrders } from './GridOrders';
import { RoundOrders } from './RoundOrders';

/** What a bot has waiting at the market. */
export const OpenOrdersTab = (props: TabProps) => {
  const st = useStr();
  // Its orders would give away the range that its leader hides.
  if (hidesRanges(props.bot))
    return <EmptyComponent text={st('share_grid_prviacy_option')} style={{ paddingTop: 96 }} />;
  return detailOf(props.bot).openOrders === 'round' ? <RoundOrders {...props} /> : <GridOrders {...props} />;
};
