/*
 * Shows what is available on a card, what is held, and a debt if this card can have caused it. The
 * balance comes first, and the other parts follow from it: whether it is zero decides if payments
 * matter for a debt, if money can be moved out, and if a hint to transfer appears. Balance,
 * payments and debt load separately, so each part has to cope with missing values. If the user
 * hides amounts, a mask replaces each of them.
 */
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { Text, useWindowDimensions, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { mask, useHiddenAmounts } from '@/base/currency/hiddenAmounts';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { canTransferMoney, canReceiveMoney } from '@/card/kinds';
import { useCardDebt } from '@/card/money/useCardDebt';
import { payCardApi } from '@/card/requests';
import type { Card } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { useCardBalance } from '@/card/useCards';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { usePagedList } from '@/component/list/usePagedList';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { ErrorText } from '@/component/text/ErrorText';

/**
 * Held amount as a label with a dotted underline, which explains the term when pressed. The parent
 * has already formatted or masked the text.
 */
const FrozenAmount = ({ text }: { text: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  const explain = () => showExplanation({ title: st('card_held_title'), content: st('card_held_text') });
  return (
    <View style={style.held}>
      <DottedUnderlineText
        value={text}
        onPress={explain}
        textStyle={style.heldText}
        dotColor={colorWarning}
      />
    </View>
  );
};

/** Balance of a card, with a button for transfers. */
export const PayCardBalance = ({ card }: { card: Card }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // Used for the icon on the transfer button. It is the page's background colour, as the button is
  // filled with the accent colour.
  const { bg } = useTheme();
  // With a large font, the button wraps: beside it, the amount would break within its digits.
  const isLarge = useWindowDimensions().fontScale > 1.2;
  const { formatAmount, formatDebt } = useCardFigures();
  // After a failed refresh, `balance` can still be there. The skeleton and the error text are
  // therefore both limited to the case without a balance, so that known figures stay visible.
  const { balance, isLoading, error, refetch } = useCardBalance(card);
  const isHidden = useHiddenAmounts();
  // Until the balance has loaded, `free` and `frozen` are undefined and only `coin` has a default.
  // The amount is then formatted from 'NaN' instead of 0, which would look like a real balance.
  const { free, frozen, coin = 'USDT' } = balance ?? {};
  // `Number(undefined)` is NaN, so an unknown balance doesn't count as empty. '0' and '0.00' both
  // do.
  const isEmpty = Number(free) === 0;
  // Only the presence of a payment matters here. While the list is undefined, `mayHaveDebt` stays
  // false.
  const { listData: payments } = usePagedList(payCardApi.getPayments(card));
  // `useCardDebt` returns the total of all cards from this issuer. It is only shown at cards that can have caused it: those that
  // were used for payments and are empty now.
  const mayHaveDebt = card.is_owner && isEmpty && Boolean(payments?.length);
  // A hook can't be called conditionally, so the condition is an argument. For example, a card
  // with '9' passes false, and so does an empty one without payments.
  const debt = useCardDebt(card.issuer, usePageActive() && mayHaveDebt);
  // Also decides the direction of the transfer page: if the card can't receive money, the page
  // opens with `OUT`, otherwise without a direction.
  const canReceive = canReceiveMoney(card);
  // There must be something to move. A card that can't receive money has the button with a balance
  // of '9', but not with '0'. One that can receive has it even when empty, since the user can add
  // money.
  const canMove = canTransferMoney(card) && (canReceive || !isEmpty);
  // The row holds the amount and the transfer button, and the messages follow below. The hint has
  // to come directly after the row, as its small arrow points up at the button. It needs
  // `canMove`, because there is no button to point to otherwise.
  return (
    <View style={style.panel}>
      <View style={[style.row, isLarge && style.wraps]}>
        <View style={style.figures}>
          <Text style={style.title}>{st('card_balance')}</Text>
          {isLoading && !balance ? (
            <View role="status" aria-label={st('common_loading')} style={style.skeleton} />
          ) : (
            <View style={style.amount}>
              <AnimatedNumberV2
                text={isHidden ? mask : num(free ?? 'NaN', { precision: 2, pad: true })}
                textStyle={style.total}
              />
              <Text style={style.coin}>{coin}</Text>
            </View>
          )}
        </View>
        {canMove && (
          <View>
            <TouchableOpacity
              onPress={() =>
                navigate('PayCardTransfer', {
                  card_id: card.card_id,
                  ...(!canReceive && { direction: 'OUT' }),
                })
              }
              style={style.transfer}
            >
              <ArrowLeftRight size={16} color={bg} />
              <Text style={style.transferText}>{st('word_transfer')}</Text>
            </TouchableOpacity>
          </View>
        )}
      </View>
      {/* Points to the button above. Not for debts, which are paid first. */}
      {canMove && card.status === 'ACTIVE' && isEmpty && debt === undefined && (
        <View style={style.guide}>
          <View style={style.pointer} />
          <Text style={style.guideText}>{st('card_transfer_guide')}</Text>
        </View>
      )}
      {error !== null && error !== undefined && !balance && (
        <TouchableOpacity hitSlop={12} onPress={() => void refetch()}>
          <ErrorText style={style.title}>{st('card_balance_failed')}</ErrorText>
        </TouchableOpacity>
      )}
      {Number(frozen) > 0 && (
        <FrozenAmount text={st('card_move_held', { amount: isHidden ? mask : formatAmount(frozen, coin) })} />
      )}
      {debt !== undefined && (
        <Text role="status" style={style.debt}>
          {st('card_debt', { amount: isHidden ? mask : formatDebt(debt, coin) })}
        </Text>
      )}
    </View>
  );
};

/**
 * `pointer` is a square of 10, turned by 45 degrees and moved 4 above the bubble, so that its
 * upper corner looks like an arrow. `end` keeps it below the button, also in right-to-left
 * layouts. `figures` may shrink, so that a long amount wraps instead of pushing the button out of
 * the row.
 */
const styles = createStyles((t) => ({
  panel: { paddingHorizontal: 16, gap: 8 },
  row: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between', gap: 12 },
  wraps: { flexWrap: 'wrap' },
  figures: { flexShrink: 1 },
  title: { ...font.body, color: t.secondary },
  skeleton: { width: 140, height: 28, marginVertical: 8, borderRadius: 6, backgroundColor: t.fill },
  amount: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
  total: { ...font.hero, fontWeight: '600', color: t.accent },
  coin: { ...font.body, color: t.secondary },
  transfer: {
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 16,
    borderRadius: 20,
    backgroundColor: t.accent,
  },
  transferText: { fontSize: 14, fontWeight: '600', color: t.bg },
  held: {
    alignSelf: 'flex-start',
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: t.primaryL1,
  },
  heldText: { color: t.colorWarning, fontVariant: ['tabular-nums'] },
  debt: { ...font.label, color: t.error },
  guide: {
    alignSelf: 'flex-end',
    borderRadius: corner.control,
    paddingHorizontal: 12,
    paddingVertical: 8,
    backgroundColor: t.action,
  },
  guideText: { ...font.label, color: '#FFFFFF' },
  pointer: {
    position: 'absolute',
    top: -4,
    end: 40,
    width: 10,
    height: 10,
    transform: [{ rotate: '45deg' }],
    backgroundColor: t.action,
  },
}));
