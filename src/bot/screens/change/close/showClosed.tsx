import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { addedMargin } from '@/bot/arbitrage/addedMargin';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure } from '@/bot/card/figureTexts';
import { totalFigure } from '@/bot/card/totalFigures';
import { isPosition } from '@/bot/change/close/closingNotes';
import { finalPayout, finalSidePayout } from '@/bot/change/close/finalPayout';
import { supportsPublishing } from '@/bot/change/publish/copyRules';
import { commentAction, findNewAction } from '@/bot/change/publish/offerToComment';
import { readBot } from '@/bot/change/readBot';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { shareTextsOf } from '@/bot/screens/share/settings/shareTexts';
import { botNameOf } from '@/bot/views/botName';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { ForwardLink } from '@/component/button/ForwardLink';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useQuery } from '@/network/query/useQuery';
import { toSheetRow } from './toSheetRow';

export interface ClosedBot {
  /** Record of the bot from before the closing. */
  bot: ExchangeOrder;
  /** Only this grid of a hedge was closed. */
  side?: HedgeSide;
  /** What happened to the coins. Undefined if there was no choice. */
  closeMode?: BotOrderCloseModel;
  /** Opens the ways to share the result. Undefined without a profit. */
  onShare?: () => void;
}

/** Formats an amount like the rows of the sheet. The title of the figure (`''`) isn't used. */
const payoutText = (amount: number, coin: string) => toSheetRow(amountFigure('', amount, coin)).value;

interface Result {
  /** Formatted, with its coin. Undefined if it is unknown, or was paid in several coins. */
  payout?: string;
  rows: readonly Figure[];
}

/** The result from the bot's record. Undefined until the bot has ended. */
const useResult = ({ bot: botBeforeClosing, side, closeMode }: ClosedBot): Result | undefined => {
  const latestBot = useBotWithProfit(botBeforeClosing.id);
  useEffect(() => {
    // Updates the stored bot, which `useBotWithProfit` returns. Later changes arrive as push messages.
    const subscription = readBot(botBeforeClosing).subscribe({ error: () => {} });
    return () => subscription.unsubscribe();
  }, [botBeforeClosing]);
  // The bot's record omits margin that was added to the perpetual of an arbitrage.
  const { data: addedAmount } = useQuery({
    ...addedMargin(botBeforeClosing),
    enabled: botBeforeClosing.exchangeFSAOrder !== undefined,
  });
  // If only one grid of a hedge was closed, the other one continues. Undefined while the closed one is still running.
  const sidePayout = latestBot && side && finalSidePayout(latestBot, side);
  if (sidePayout !== undefined) return { payout: payoutText(sidePayout, botBeforeClosing.quote), rows: [] };
  if (!latestBot || latestBot.isRunning) return undefined;
  // Undefined for orders that only buy or only sell.
  const total = totalFigure(latestBot);
  const payout = finalPayout(latestBot, botBeforeClosing, closeMode, addedAmount);
  return {
    payout: payout && payoutText(payout.amount, payout.coin),
    rows: total ? [total] : [],
  };
};

/** Maximum length of a single amount. The payout of a basket bot can be a list of many coins, which needs a smaller font. */
const maxAmountLength = 50;

const ClosedSheet = (closedBot: ClosedBot & { onClose: () => void }) => {
  const { side, onShare, onClose } = closedBot;
  const st = useStr();
  const style = useStyle(styles);
  const result = useResult(closedBot);
  const hasEnded = result !== undefined;
  const { payout, rows } = result ?? { rows: [] };
  // Entry about the closing in the bot's public feed, which the user can explain.
  const { data: closeAction } = useQuery({
    ...findNewAction(closedBot.bot, 'close'),
    enabled: hasEnded && !side && supportsPublishing(closedBot.bot),
  });
  const { bot } = closedBot;
  const titleOf = () => {
    // Users don't know the grids of a hedge and one-click positions as bots, so the title names them instead.
    const name = side ? st(hedgeSideNames[side]) : isPosition(bot) && botNameOf(bot);
    if (name) return st(hasEnded ? 'bot_close_side_ended' : 'bot_close_side_closing', { trend: name });
    return st(hasEnded ? 'bot_close_ended' : 'share_guide_close_order_title');
  };
  return (
    <SheetFrame
      title={titleOf()}
      onClose={onClose}
      actions={[
        ...(onShare
          ? [
              {
                text: st(shareTextsOf(bot.orderType).waysToShare),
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
        {payout !== undefined && (
          <View>
            <Text style={[style.payout, payout.length > maxAmountLength && style.longPayout]}>{payout}</Text>
            <Text style={style.note}>{st('bot_close_came_back')}</Text>
          </View>
        )}
        <ParamsList data={rows.map(toSheetRow)} />
        {closeAction && (
          <ForwardLink
            text={st('published_explain')}
            onPress={() => {
              onClose();
              commentAction(closedBot.bot, closeAction);
            }}
          />
        )}
      </VerticalStack>
    </SheetFrame>
  );
};

/** After the user has closed a bot: shows that it is closing, and then its payout and total profit. */
export const showClosed = (closedBot: ClosedBot) =>
  showDialog(presentInSheet(), ({ close }) => <ClosedSheet {...closedBot} onClose={close} />);

const styles = createStyles((t) => ({
  payout: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  longPayout: font.large,
  note: { ...font.label, color: t.secondary },
}));
