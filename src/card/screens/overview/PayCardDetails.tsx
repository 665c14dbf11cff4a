/*
 * Reveals the secret details of one card and lets the user copy some of them. `CardPage` provides
 * the card for the id from the route, and `Details` requests the secret as soon as it is mounted.
 * The secret is held by `useSecret` alone and passed down for rendering. Whether it exists decides
 * everything else: with it there are rows and a button to hide them, without it only the card and
 * a button to show them.
 */
import Copy from 'lucide-react-native/icons/copy';
import { ScrollView, Text, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Card, CardDetails } from '@/card/terms';
import { requestCardDetails } from '@/card/verification/secrets';
import { useSecret } from '@/card/verification/useSecret';
import { CardFace, groupByFour } from '@/card/views/CardFace';
import { CardPage } from '@/card/views/CardPage';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { PageFooter } from '@/component/page/PageFooter';
import { copyText } from '@/component/toast/copyText';

/**
 * `value` is what the user sees, which can differ from `copyableText`. Without `copyableText`, the
 * row has no copy button.
 */
interface RowProps {
  title: PlainMessageId;
  value: string;
  /** Text that the user can copy. */
  copyableText?: string;
}

const Row = ({ title, value, copyableText }: RowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The fallback satisfies the type only, since the button that calls this isn't rendered without
  // `copyableText`.
  const copy = () => copyText(copyableText ?? '');
  // A detail without a value has no row at all, so no title or copy button remains. The hooks have
  // to stay above this return.
  if (!value) return null;
  return (
    <View style={style.row}>
      <View style={style.texts}>
        <Text style={style.title}>{st(title)}</Text>
        <Text style={style.value}>{value}</Text>
      </View>
      {copyableText !== undefined && (
        <TouchableOpacity
          aria-label={st('card_details_copy', { name: st(title) })}
          onPress={copy}
          style={style.copy}
        >
          <Copy size={20} color={secondary} />
        </TouchableOpacity>
      )}
    </View>
  );
};

/**
 * The number is displayed in groups but copied as it came, without the spacing. Expiry and code
 * share one line and can't be copied.
 */
const Rows = ({ card_number, expiry, cvv, holder_name, billing_address }: CardDetails) => (
  <View>
    <Row title="card_details_number" value={groupByFour(card_number)} copyableText={card_number} />
    <View style={useStyle(styles).pair}>
      <Row title="card_details_expiry" value={expiry} />
      <Row title="card_details_cvv" value={cvv} />
    </View>
    <Row title="card_details_name" value={holder_name} copyableText={holder_name} />
    <Row title="card_details_address" value={billing_address} copyableText={billing_address} />
  </View>
);

const Details = ({ card }: { card: Card }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_width: width } = usePayCardSize();
  // `forget` clears `secret`, which removes the rows and the details on the card together and
  // brings back the button to show them.
  const { secret, isBusy, reveal, forget } = useSecret<CardDetails>();
  const { card_id, issuer } = card;
  // Used for the first request and for the button. After hiding, the details have to be requested
  // again, as no copy is kept here.
  const show = () => reveal(requestCardDetails({ card_id, issuer }));
  // Starts the request on opening, so the user doesn't have to press the button first. If that is
  // cancelled or fails, there is no secret and the button offers another try. It is disabled while
  // a request is running.
  useEffectOnce(show);
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <View style={style.card}>
          <CardFace card={card} width={width} details={secret} />
        </View>
        {secret && <Rows {...secret} />}
      </ScrollView>
      <PageFooter>
        {secret ? (
          <VButton text={st('card_details_hide')} onPress={forget} />
        ) : (
          <PrimaryButton title={st('card_details_show')} isDisabled={isBusy} onPress={show} />
        )}
      </PageFooter>
    </>
  );
};

/** Shows number and code of a card. `useSecret` verifies the user first, and forgets both when the page is hidden. */
export default function PayCardDetails() {
  const st = useStr();
  return (
    <CardPage title={st('card_details_title')} card_id={useParams('PayCardDetails')?.card_id}>
      {(card) => <Details card={card} />}
    </CardPage>
  );
}

/**
 * In `pair`, `flexGrow` of the rows makes expiry and code fill the line. If one of them is empty,
 * the other takes the full width.
 */
const styles = createStyles((t) => ({
  content: { padding: 16, paddingTop: 8, gap: 16 },
  card: { alignItems: 'center' },
  row: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  pair: { flexDirection: 'row' },
  texts: { flex: 1, paddingVertical: 12, gap: 2 },
  title: { ...font.label, color: t.secondary },
  value: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  copy: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
