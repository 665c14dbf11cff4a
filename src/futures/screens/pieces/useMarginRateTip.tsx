/*
 * Returns the function that presents an explanation of the margin rate, with a link to an article
 * when its address is known.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTooltipSheet } from '@/component/alert/sheetAlerts';
import { LinkButton } from '@/component/form/LinkButton';
import { appSheet } from '@/component/sheet/appSheet';
import { useFuturesArticle } from '../help/futuresArticles';

/** Explains how close a position is to its liquidation, and leads to the article about that. */
export const useMarginRateTip = () => {
  const st = useStr();
  const url = useFuturesArticle('liquidation');
  // Closes all sheets, this one included, before the article's page is opened. The link is only
  // drawn when there is a `url`; the check here also narrows its type for `navigate`.
  const read = () => {
    appSheet.dismissAll();
    if (url) navigate('webview', { url, title: st('liquidation_about') });
  };
  return useTooltipSheet({
    title: st('margin_rate_title'),
    content: st('marge_rate_tips'),
    contentNode: url && <LinkButton text={st('liquid_detail_more')} onPress={read} />,
    conformText: st('got_it_title'),
    snapPoints: [280],
    scrollable: true,
  }).present;
};
