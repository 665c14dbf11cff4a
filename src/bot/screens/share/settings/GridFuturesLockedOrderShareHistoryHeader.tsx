/*
 * Summarizes the invitations of a futures grid in a card with two columns, each a figure above a
 * button. The caller supplies the order and both totals, and the live version of the bot is looked
 * up here by the order's id. The left button opens the fund records with the order as it was
 * passed in, while the right one opens the poster with the live bot.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { unknownText } from '@/bot/card/figureTexts';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { showBotPoster } from '@/bot/screens/share/gotoOrderShareProImp';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { balanceFormat } from '@/network/number/moneyFormat';

/**
 * The content sits at the bottom of the column. Both columns are stretched to the same height by
 * the row, so the buttons stay level even if one label wraps onto a second line.
 */
const Column = ({ label, value, children }: { label: string; value: string; children: ReactNode }) => {
  const style = useStyle(styles);
  return (
    <View style={style.column}>
      <Text style={style.label}>{label}</Text>
      <ShrinkingText style={style.value}>{value}</ShrinkingText>
      {children}
    </View>
  );
};

interface Props {
  order: ExchangeOrder;
  /** Undefined while loading. */
  userCount?: number;
  /** In USDT. */
  amount?: string;
}

/** Number of users who invested through the link of a futures grid, and their total investment. */
export const GridFuturesLockedOrderShareHistoryHeader = ({ order, userCount, amount }: Props) => {
  const st = useStr();
  const num = useNum();
  // The hook may have no bot to return; the passed order then stands in, so the share button has
  // something to show at any time.
  const style = useStyle(styles);
  // The poster shows the return at the current price.
  const liveBot = useBotWithProfit(order.id) ?? order;
  // Both figures are compared with undefined rather than tested for truthiness, so that 0 users
  // appears as a number and not as unknown. Each is checked separately, so one can appear without
  // the other.
  return (
    <View style={style.card}>
      <Column
        label={st('grid_futures_locking_share_history_users')}
        value={userCount === undefined ? unknownText : num(userCount)}
      >
        <VButton
          type={VButtonType.default}
          style={style.outlined}
          text={st('grid_futures_locking_share_history_record')}
          onPress={() => navigate('GridFuturesFundRecordPage', { order, screen: 'Position' })}
        />
      </Column>
      <Column
        label={`${st('grid_futures_locking_share_history_amount')} (USDT)`}
        value={amount === undefined ? unknownText : num(amount, balanceFormat(amount, 'USDT'))}
      >
        <VButton
          type={VButtonType.primary}
          text={st('grid_futures_locking_share_history_share')}
          onPress={() => showBotPoster(liveBot)}
        />
      </Column>
    </View>
  );
};

/**
 * The columns share the width equally through `flex: 1`. The figures use digits of equal width, so
 * they don't shift sideways when a number changes.
 */
const styles = createStyles((t) => ({
  card: {
    flexDirection: 'row',
    gap: 16,
    padding: 16,
    marginHorizontal: 16,
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  outlined: { borderWidth: 1, borderColor: t.frame },
  column: { flex: 1, gap: 4, justifyContent: 'flex-end' },
  label: { ...font.label, textAlign: 'center', color: t.secondary },
  value: {
    marginBottom: 8,
    ...font.title,
    fontWeight: '600',
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
