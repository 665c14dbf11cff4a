import { Fragment } from 'react';
import { View } from 'react-native';
import { useRouteParams } from '@/base/route/routeHooks';
import { useStr } from '@/base/texts/translate';
import { HorizontalDivider } from '@/component/layout/lines';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { Page } from '@/component/page/Page';
import { FAQItem } from './FAQItem';
import { isFaqEntry, securityQuestions } from './securityQuestions';

const horizontalPadding = 18;

/** Questions and answers about one topic. */
export default function FAQDetailsPage() {
  const st = useStr();
  // `routerName` is the title of the page.
  const { routerName, subQuestions } = useRouteParams();
  // Opened by its address, for example after a reload, the page has no parameters and shows security questions.
  const entries = Array.isArray(subQuestions) ? subQuestions.filter(isFaqEntry) : securityQuestions(st);
  return (
    <Page title={typeof routerName === 'string' ? routerName : st('faq_title')}>
      {entries.map((entry) => (
        <Fragment key={entry.title}>
          <FAQItem entry={entry} style={{ paddingHorizontal: horizontalPadding }} />
          <HorizontalDivider style={{ width: 'auto', marginHorizontal: horizontalPadding }} />
        </Fragment>
      ))}
      {entries.length ? (
        <View style={{ height: 50 }} />
      ) : (
        <EmptyComponent text={st('future_no_data')} style={{ paddingTop: 72 }} />
      )}
    </Page>
  );
}
