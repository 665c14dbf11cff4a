/*
 * Previews the first payments of a card below a title that opens the full list. Data and error are
 * handled separately: rows that are already there stay visible above the error notice, and
 * placeholders appear only while there is neither data nor an error.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { payCardApi } from '@/card/requests';
import type { Card } from '@/card/terms';
import { SectionTitle } from '@/component/layout/SectionTitle';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { StaleNotice } from '@/component/list/StaleNotice';
import { usePagedList } from '@/component/list/usePagedList';
import { TransactionRecord } from './TransactionRecord';

/**
 * Also sets the number of placeholder rows. Three of 64 each reserve a height of 192, so the page
 * moves less when the payments arrive.
 */
const maxCount = 3;

/** The latest payments of a card, with a link to all of them. */
export const RecentPayments = ({ card }: { card: Card }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Undefined `listData` means that there is no answer yet, an empty array that the card has no
  // payments; the states below rely on this difference.
  const { listData, error, refresh } = usePagedList(payCardApi.getPayments(card));
  const { card_id } = card;
  return (
    <View>
      <SectionTitle
        title={st('card_payments')}
        onPress={() => navigate('PayCardTransactions', { card_id })}
      />
      {listData?.slice(0, maxCount).map((payment, index) => (
        <TransactionRecord key={payment.id || index} card={card} payment={payment} />
      ))}
      {listData?.length === 0 && <Text style={style.none}>{st('card_payments_none')}</Text>}
      {!listData && !error && <SkeletonRows count={maxCount} rowHeight={64} />}
      {Boolean(error) && <StaleNotice error={error} text={st('card_payments_failed')} onRetry={refresh} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  none: { paddingHorizontal: 16, paddingVertical: 12, ...font.body, color: t.secondary },
}));
