import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { $st as textNow } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { transferOfBot } from '@/bot/change/changeBot';
import { releasableProfits, releasedAmount } from '@/bot/change/money/extractable';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { tellEnd } from '@/component/change/tellEnd';
import { Tick } from '@/component/choice/Tick';
import { PagedRows } from '@/component/list/PagedRows';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import type { ReleasableProfit } from '@/trade_api/bots/botActions';
import { botKindName } from '@/trade_api/kinds/kinds';
import { isOrderKind } from '@/trade_api/orders/innerRecords';
import { Notes } from '../../pieces/Notes';

const coinOf = ({ withdrawCurrency, quote }: ReleasableProfit) => withdrawCurrency || quote;

/** A coin-margined pair is known by its coin. */
const pairOf = ({ base, quote }: ReleasableProfit) => {
  const coin = base.replace('.PERP', '');
  return coin === 'USDT' ? `${quote}/${coin}` : `${coin}/${quote}`;
};

/** Each bot has a change of its own: one that is refused doesn't keep back the others. */
const releaseAll = async (chosen: readonly ReleasableProfit[]) => {
  const ends = await Promise.all(
    chosen.flatMap((bot) => {
      const { orderType } = bot;
      if (!isOrderKind(orderType)) return [];
      const request = {
        type: 'profit',
        direction: 'out',
        amount: releasedAmount(bot.maxAmount),
        coin: coinOf(bot),
      } as const;
      return [transferOfBot({ id: bot.orderId, orderType }, request, { tell: () => {} })];
    }),
  );
  void queries.refresh(releasableProfits.key);
  const done = ends.filter((end) => end.end === 'accepted' && end.reply === 'done').length;
  const refused = ends.find(({ end }) => end === 'refused');
  if (refused && !done) tellEnd()(refused);
  else toast(textNow('profit_release_all_done', { done, all: chosen.length }), 4000);
  return done === chosen.length;
};

/** All bots that have profit to pay out, all of them chosen at first. */
const GridProfitReleaseAll = ({ onDone }: { onDone: () => void }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const list = useQuery(releasableProfits);
  const [left, setLeft] = useState<ReadonlySet<string>>(new Set());
  const [isSending, setSending] = useState(false);
  const chosen = (list.data ?? []).filter(({ orderId }) => !left.has(orderId));
  const toggle = (id: string) => {
    const next = new Set(left);
    if (!next.delete(id)) next.add(id);
    setLeft(next);
  };
  const release = async () => {
    setSending(true);
    const isAll = await releaseAll(chosen);
    setSending(false);
    if (isAll) onDone();
  };
  return (
    <SheetFrame
      title={$st('profit_release_all_title')}
      onClose={onDone}
      actions={[
        {
          text: $st('profit_release_all_button', { count: chosen.length }),
          onPress: () => void release(),
          disabled: !chosen.length,
          loading: isSending,
        },
      ]}
    >
      <Notes
        notes={[
          { text: $st('profit_release_all_note') },
          // Profit is a part of what holds their positions.
          chosen.some(({ base }) => base.endsWith('.PERP')) && {
            text: $st('profit_release_all_liquidation'),
            isWarning: true,
          },
        ]}
      />
      <PagedRows rows={list.data} list={list} none={$st('profit_release_all_none')}>
        {(bot) => (
          <TouchableOpacity
            key={bot.orderId}
            role="checkbox"
            aria-checked={!left.has(bot.orderId)}
            disabled={isSending}
            onPress={() => toggle(bot.orderId)}
            style={style.row}
          >
            <Tick isOn={!left.has(bot.orderId)} />
            <View style={style.name}>
              <Text style={style.pair}>{pairOf(bot)}</Text>
              <Text style={style.kind}>{$st(botKindName(bot.orderType))}</Text>
            </View>
            <View style={style.end}>
              <Text style={style.amount}>{$num(bot.maxAmount, { precision: 8, coin: coinOf(bot) })}</Text>
            </View>
          </TouchableOpacity>
        )}
      </PagedRows>
    </SheetFrame>
  );
};
export default GridProfitReleaseAll;

const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  pair: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  name: { flexShrink: 1 },
  kind: { fontSize: 12, lineHeight: 16, color: t.secondary },
  end: { flexGrow: 1, alignItems: 'flex-end' },
  amount: { fontSize: 14, lineHeight: 20, color: t.increase, fontVariant: ['tabular-nums'] },
}));
