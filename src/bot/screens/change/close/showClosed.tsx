import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { addedMargin } from '@/bot/arbitrage/addedMargin';
import type { Figure } from '@/bot/card/BotFace';
import { faceOf } from '@/bot/card/faces';
import { money } from '@/bot/card/figureTexts';
import { closedResult, closedSideResult } from '@/bot/change/close/closedResult';
import { explain, newlyDone } from '@/bot/change/publish/offerToExplain';
import { couldLead } from '@/bot/change/publish/publishing';
import { readBot } from '@/bot/change/readBot';
import { type HedgeSide, legNames } from '@/bot/futuresGrid/hedge/sides';
import { useValuedBot } from '@/bot/live/valuedBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { Spaced } from '@/bot/screens/components/Spaced';
import { tell } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { ForwardLink } from '@/component/button/ForwardLink';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useQuery } from '@/network/query/useQuery';
import { closeRow } from './closeRow';

export interface Closed {
  bot: ExchangeOrder;
  /** Of a hedge: only this one of its grids, and the bot goes on. */
  side?: HedgeSide;
  /** What has become of its coins; nothing where there was no choice. */
  way?: BotOrderCloseModel;
  /** What comes back, as the user was told before the yes; nothing where that wasn't known. */
  returned?: string;
  rows: readonly Figure[];
  /** Shows others how the bot has done; nothing where there is nothing to show off. */
  onShare?: () => void;
}

const sumOf = (amount: number | undefined, coin: string) =>
  amount === undefined ? undefined : closeRow(money('', amount, coin)).value;

/**
 * What was told before the yes was an estimate, and the price has moved on since: once the bot, or its one grid, has ended, its
 * own record tells the result, or nobody does.
 */
const useResult = ({ bot: tapped, side, way, returned, rows }: Closed) => {
  const bot = useValuedBot(tapped.id);
  useEffect(() => {
    const reading = readBot(tapped).subscribe({ error: () => {} });
    return () => reading.unsubscribe();
  }, [tapped]);
  const { data: added } = useQuery({
    ...addedMargin(tapped),
    enabled: tapped.exchangeFSAOrder !== undefined,
  });
  const ofSide = bot && side && closedSideResult(bot, side);
  if (ofSide !== undefined) return { hasEnded: true, returned: sumOf(ofSide, tapped.quote), rows: [] };
  const total = bot && !bot.isRunning ? faceOf(bot)?.total?.(bot) : undefined;
  if (!bot || !total) return { hasEnded: false, returned, rows };
  return { hasEnded: true, returned: sumOf(closedResult(bot, tapped, way, added), bot.quote), rows: [total] };
};

/** Letters: a basket gives back many coins, which are a list more than a figure. */
const oneSum = 50;

const ClosedSheet = (closed: Closed & { onClose: () => void }) => {
  const { side, onShare, onClose } = closed;
  const st = useStr();
  const style = useStyle(styles);
  const { hasEnded, returned, rows } = useResult(closed);
  const { data: done } = useQuery({
    ...newlyDone(closed.bot, 'close'),
    enabled: hasEnded && !side && couldLead(closed.bot),
  });
  const title = side
    ? st(hasEnded ? 'bot_close_side_ended' : 'bot_close_side_closing', { trend: st(legNames[side]) })
    : st(hasEnded ? 'bot_close_ended' : 'share_guide_close_order_title');
  return (
    <SheetFrame
      title={title}
      onClose={onClose}
      actions={[
        ...(onShare
          ? [
              {
                text: st('order_share_sheet_title'),
                onPress: () => {
                  onClose();
                  onShare();
                },
              },
            ]
          : []),
        { text: st('got_it_title'), onPress: onClose },
      ]}
    >
      <Spaced>
        {returned !== undefined && (
          <View>
            <Text style={[style.returned, returned.length > oneSum && style.many]}>{returned}</Text>
            <Text style={style.note}>{st(hasEnded ? 'bot_close_came_back' : 'bot_close_returned')}</Text>
          </View>
        )}
        <ParamsList data={rows.map(closeRow)} />
        {done && (
          <ForwardLink
            text={st('published_explain')}
            onPress={() => {
              onClose();
              explain(closed.bot, done);
            }}
          />
        )}
      </Spaced>
    </SheetFrame>
  );
};

/** Tells first what comes back from a bot that is being closed. */
export const showClosed = (closed: Closed) =>
  tell(inSheet(), ({ leave }) => <ClosedSheet {...closed} onClose={leave} />);

const styles = createStyles((t) => ({
  returned: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  many: font.large,
  note: { ...font.label, color: t.secondary },
}));
