import { useSymbolActivityList } from '@/market/listing/pendingPairs';
import { InnovateActivityBanner } from './InnovateActivityBanner';
import { SymbolActivityModal } from './SymbolActivityModal';
import { useOnceVisible } from './useOnceVisible';

/** Returns render functions for the banner and the sheet of a pair's first promotion. The banner can be closed for good. */
export const useInnovateActivity = (base: string, quote: string, placement = '') => {
  const [activity] = useSymbolActivityList(base, quote).data;
  const { activity_id: activityId, banner, popup } = activity ?? {};
  // The banner is closed separately in each placement. Another key would show closed banners again.
  const key = activityId === undefined ? '' : [placement, base, quote, 'v3', activityId].join('-');
  // `true`: visible until the user closes it.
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
