/*
 * Shows the transfers of one card as a list that loads page by page. The page component takes the
 * card id from the route and hands it to OwnerPage, which calls its child function with the card.
 * The list then requests the history of that card and draws a row for each transfer. A row holds
 * no state: direction and status of the transfer select its icon, texts, sign and colours from two
 * lookup tables.
 */
import ArrowDownLeft from 'lucide-react-native/icons/arrow-down-left';
import ArrowUpRight from 'lucide-react-native/icons/arrow-up-right';
import { Text, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { sourceName } from '@/card/money/transferSources';
import { payCardApi } from '@/card/requests';
import type { Card, CardTransfer } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { HorizontalDivider } from '@/component/layout/lines';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { TagView } from '@/component/text/TagView';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { OwnerPage } from './OwnerPage';

/**
 * Texts, icon and sign by direction, seen from the card: "IN" adds to its balance. `as const`
 * keeps the literal types of the text keys and signs, which would otherwise widen to plain
 * strings.
 */
const directions = {
  IN: { Icon: ArrowDownLeft, title: 'card_transfer_in', account: 'card_transfer_from', sign: '+' },
  OUT: { Icon: ArrowUpRight, title: 'card_transfer_out', account: 'card_transfer_to', sign: '-' },
} as const;
/**
 * Has no entry for "SUCCESS", so a row must rule out that status before the lookup. A successful
 * transfer shows no status text.
 */
const statusTexts = { PENDING: 'word_on_its_way', FAIL: 'card_transfer_failed' } as const;

const TransferRow = ({ transfer }: { transfer: CardTransfer }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, green } = useTheme();
  const { year_second } = useDateFormatter();
  const { formatSigned, formatAmount } = useCardFigures();
  const { direction, amount, coin, is_auto, status, create_at } = transfer;
  // A transfer may come without a direction. The row then has an empty icon circle, the general
  // title, an amount without a sign, and the bare account name instead of "from" or "to".
  const directionTexts = direction && directions[direction];
  // Green is kept for money that has reached the card. A pending "IN" transfer has its plus sign
  // but the normal colour, and a failed one is struck through, so the two amount styles never
  // apply together.
  const hasArrived = direction === 'IN' && status === 'SUCCESS';
  return (
    <View style={style.row}>
      <View style={style.icon}>
        {directionTexts && <directionTexts.Icon size={20} color={hasArrived ? green : accent} />}
      </View>
      <View style={style.lines}>
        <View style={style.line}>
          <View style={style.head}>
            <Text style={style.title}>{st(directionTexts?.title ?? 'word_transfer')}</Text>
            {is_auto && <TagView>{st('card_transfer_auto')}</TagView>}
          </View>
          <Text style={[style.title, style.end, hasArrived && style.in, status === 'FAIL' && style.failed]}>
            {directionTexts ? formatSigned(directionTexts.sign, amount, coin) : formatAmount(amount, coin)}
          </Text>
        </View>
        <View style={style.line}>
          <Text style={style.note}>
            {directionTexts
              ? st(directionTexts.account, { account: sourceName(transfer, st) })
              : sourceName(transfer, st)}
          </Text>
          {status && status !== 'SUCCESS' && (
            <Text style={[style.note, style.end, status === 'FAIL' && style.problem]}>
              {st(statusTexts[status])}
            </Text>
          )}
        </View>
        <Text style={style.note}>{create_at ? year_second(create_at) : '--'}</Text>
      </View>
    </View>
  );
};

/**
 * A component of its own, as the paging hook needs the card, which is only available inside the
 * child function of OwnerPage.
 */
const Transfers = ({ card }: { card: Card }) => {
  const st = useStr();
  return (
    <PagedList
      list={usePagedList(payCardApi.getTransferHistory(card))}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <TransferRow transfer={item} />}
      ItemSeparatorComponent={HorizontalDivider}
      emptyState={st('future_no_data')}
    />
  );
};

/** Manual and automatic transfers to and from a card. */
export default function PayCardTransferHistory() {
  const st = useStr();
  // Without route parameters, the id is undefined and OwnerPage has to deal with that.
  return (
    <OwnerPage
      isForCancelled
      title={st('card_transfers_title')}
      card_id={useParams('PayCardTransferHistory')?.card_id}
    >
      {(card) => <Transfers card={card} />}
    </OwnerPage>
  );
}

/**
 * The automatic start margin of `end` pushes amount and status to the far edge of the line, even
 * if they wrap onto a line of their own.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  icon: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  lines: { flex: 1, gap: 2 },
  // Texts wrap if they don't fit beside each other.
  line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  end: { marginStart: 'auto', textAlign: 'right' },
  title: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  in: { color: t.green },
  failed: { textDecorationLine: 'line-through', color: t.secondary },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  problem: { color: t.error },
}));
