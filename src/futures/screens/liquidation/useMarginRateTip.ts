import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { presentInDialog } from '@/component/alert/presenters';
import { alertWithChoices, showDialog } from '@/component/alert/showQuestion';
import { useFuturesArticle } from '@/futures/screens/help/futuresArticles';

/** Explains the margin rate and links to the article about liquidation. */
export const useMarginRateTip = () => {
  const st = useStr();
  const url = useFuturesArticle('liquidation');
  // `showDialog` closes the dialog after a tap on a button, then calls its `answer`.
  const choices = [
    ...(url
      ? [
          {
            name: st('liquid_detail_more'),
            answer: () => navigate('webview', { url, title: st('liquidation_about') }),
          },
        ]
      : []),
    { name: st('got_it_title'), answer: () => {} },
  ];
  const frame = { title: st('margin_rate_title'), content: st('marge_rate_tips') };
  return () =>
    void showDialog(presentInDialog, alertWithChoices(frame, choices), {
      kind: 'notice',
      answerIfClosed: () => {},
    });
};
