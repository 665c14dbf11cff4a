import { useSymbolActivityList } from '@/market/listing/newPairs';
import { InnovateActivityBanner } from './InnovateActivityBanner';
import { SymbolActivityModal } from './SymbolActivityModal';
import { useOnceVisible } from './useOnceVisible';

/** The first activity of a pair: its banner, which stays away once it was closed, and its pop-up. */
export const useInnovateActivity = (base: string, quote: string, placement = '') => {
  const [activity] = useSymbolActivityList(base, quote).data;
  const { activity_id: activityId, banner, popup } = activity ?? {};
  const key = activityId === undefined ? '' : [placement, base, quote, 'v3', activityId].join('-');
  const { visible, setVisible } = useOnceVisible(key, true);
  return {
    renderInnovateActivityBanner: () => (
      <InnovateActivityBanner
        closeable
        hidden={!visible}
        setHidden={() => setVisible(false)}
        banner={banner}
        activityId={activityId}
        placement={placement}
      />
    ),
    renderInnovateActivityModal: () => (
      <SymbolActivityModal base={base} quote={quote} data={popup} activityId={activityId} />
    ),
  };
};
