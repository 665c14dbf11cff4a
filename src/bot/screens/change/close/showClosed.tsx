import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { addedMargin } from '@/bot/arbitrage/addedMargin';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure } from '@/bot/card/figureTexts';
import { presentationOf } from '@/bot/card/presentations';
import { closedResult, closedSideResult } from '@/bot/change/close/closedResult';
import { commentAction, findNewAction } from '@/bot/change/publish/offerToComment';
import { supportsPublishing } from '@/bot/change/publish/publishing';
import { readBot } from '@/bot/change/readBot';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { ForwardLink } from '@/component/button/ForwardLink';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useQuery } from '@/network/query/useQuery';
import { toSheetRow } from './toSheetRow';

export interface ClosedBot {
  bot: ExchangeOrder;
  /** Only this grid of a hedge was closed. */
  side?: HedgeSide;
  /** What happened to the coins. Undefined if there was no choice. */
  way?: BotOrderCloseModel;
  /** Payout expected at the confirmation. Undefined if it was unknown. */
  returned?: string;
  rows: readonly Figure[];
  /** Opens the ways to share the result. Undefined without a profit. */
  onShare?: () => void;
}

const sumOf = (amount: number | undefined, coin: string) =>
  amount === undefined ? undefined : toSheetRow(amountFigure('', amount, coin)).value;

/** Shows the estimate from the confirmation until the bot has ended, and then the result from its record. */
const useResult = ({ bot: tapped, side, way, returned, rows }: ClosedBot) => {
  const bot = useBotWithProfit(tapped.id);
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
  const total = bot && !bot.isRunning ? presentationOf(bot)?.total?.(bot) : undefined;
  if (!bot || !total) return { hasEnded: false, returned, rows };
  return { hasEnded: true, returned: sumOf(closedResult(bot, tapped, way, added), bot.quote), rows: [total] };
};

/** Maximum length of a single amount. The payout of a basket bot can be a list of many coins, which needs a smaller font. */
const maxAmountLength = 50;

const ClosedSheet = (closed: ClosedBot & { onClose: () => void }) => {
  const { side, onShare, onClose } = closed;
  const st = useStr();
  const style = useStyle(styles);
  const { hasEnded, returned, rows } = useResult(closed);
  const { data: done } = useQuery({
    ...findNewAction(closed.bot, 'close'),
    enabled: hasEnded && !side && supportsPublishing(closed.bot),
  });
  const title = side
    ? st(hasEnded ? 'bot_close_side_ended' : 'bot_close_side_closing', { trend: st(hedgeSideNames[side]) })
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
      <VerticalStack>
        {returned !== undefined && (
          <View>
            <Text style={[style.returned, returned.length > maxAmountLength && style.many]}>{returned}</Text>
            <Text style={style.note}>{st(hasEnded ? 'bot_close_came_back' : 'bot_close_returned')}</Text>
          </View>
        )}
        <ParamsList data={rows.map(toSheetRow)} />
        {done && (
          <ForwardLink
            text={st('published_explain')}
            onPress={() => {
              onClose();
              commentAction(closed.bot, done);
            }}
          />
        )}
      </VerticalStack>
    </SheetFrame>
  );
};

/** Shows the payout of a bot that is being closed. */
export const showClosed = (closed: ClosedBot) =>
  showDialog(presentInSheet(), ({ leave }) => <ClosedSheet {...closed} onClose={leave} />);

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
