/*
 * Lists the payments of a card that were put to the user for approval, below a header with an
 * illustration and, for some users, a link to the choice of method. A press on a row opens the
 * page of that payment by its id. The list loads in pages and is kept up to date by a separate
 * count of pending payments, which triggers a refresh.
 */
import CircleHelp from 'lucide-react-native/icons/circle-question-mark';
import { useEffect, useEffectEvent, useRef } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { usePendingCounts } from '@/card/approvals/pendingCounts';
import { canManageCard, kindOf } from '@/card/kinds';
import { payCardApi } from '@/card/requests';
import type { Card } from '@/card/terms';
import { CardPage } from '@/card/views/CardPage';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { ApprovalRow } from './ApprovalRow';
import { VerifyBanner } from './VerifyBanner';

/**
 * The button has no visible text, so the title of the explanation also serves as its label for
 * screen readers.
 */
const Help = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const title = st('card_approval_help_title');
  const explain = () => showExplanation({ title, content: st('card_approval_help') });
  return (
    <TouchableOpacity aria-label={title} onPress={explain} style={style.help}>
      <CircleHelp size={20} color={accent} />
    </TouchableOpacity>
  );
};

const ApprovalsHeader = ({ card }: { card: Card }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Both are needed: the kind of card must support a choice of method, and this user must be
  // allowed to manage the card. The page behind the link only checks the second condition.
  const canSetMethod = kindOf(card).can.setMethod && canManageCard(card);
  return (
    <View style={style.head}>
      <VerifyBanner />
      <Text style={style.text}>{st('card_approvals_text')}</Text>
      {canSetMethod && (
        <TouchableOpacity
          role="link"
          onPress={() => navigate('PayCardVerifyMethod', { card_id: card.card_id })}
          style={style.method}
        >
          <Text style={style.link}>{st('card_approvals_method')}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

const Approvals = ({ card }: { card: Card }) => {
  const st = useStr();
  const { card_id, issuer } = card;
  // OOB ("out of band"): payments that the user approves in the app.
  const list = usePagedList(payCardApi.getOOBVerifyList(card));
  // `countOf` picks the number of this card. The hook is also told whether the page is active.
  const count = usePendingCounts(usePageActive()).countOf(card);
  // Poll only the number of pending payments, and reload the list when it changes.
  const lastCount = useRef(count);
  // As an effect event, this sees the latest `list` although the effect doesn't depend on it. The
  // ref starts with the first count, so the call on mount refreshes nothing. For example, the
  // counts 1, 1, 2 cause one refresh, at the step to 2.
  const onCountChange = useEffectEvent((newCount: number) => {
    if (newCount !== lastCount.current) list.refresh();
    lastCount.current = newCount;
  });
  // Depends on the count alone. If `list` were a dependency, a new object from `usePagedList`
  // would run the effect again without any change in the count.
  useEffect(() => onCountChange(count), [count]);
  return (
    <PagedList
      list={list}
      header={<ApprovalsHeader card={card} />}
      emptyState={{ text: st('future_no_data'), showImage: false }}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <ApprovalRow
          approval={item}
          onPress={() => navigate('PayCardVisaVerifyCommit', { card_id, issuer, id: item.id })}
        />
      )}
    />
  );
};

/** Payments that need the user's approval, and earlier ones. Despite the name, for cards of all issuers. */
export default function PayCardVisaVerify() {
  const st = useStr();
  return (
    <CardPage
      title={st('pay_card_tab_title_verify')}
      card_id={useParams('PayCardVisaVerify')?.card_id}
      end={<Help />}
    >
      {(card) => <Approvals card={card} />}
    </CardPage>
  );
}

/**
 * The help button is 48 wide and high around an icon of 20, and the link is at least 44 high, so
 * both are easy to hit.
 */
const styles = createStyles((t) => ({
  help: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  head: { alignItems: 'center', paddingHorizontal: 16, paddingTop: 16, paddingBottom: 20 },
  text: {
    maxWidth: 320,
    marginTop: 16,
    ...font.body,
    textAlign: 'center',
    color: t.secondary,
  },
  method: { minHeight: 44, justifyContent: 'center' },
  link: { ...font.body, fontWeight: '600', textAlign: 'center', color: t.link },
}));
