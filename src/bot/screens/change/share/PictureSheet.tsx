/*
 * Draws a card with the name, kind, running time and percentage of a bot as SVG, and saves it as a
 * PNG when the user shares it. The preview in the sheet is the same element that gets exported, so
 * both show the same figures. The export hands over base64 text, which is converted to bytes for
 * the file, and then the sheet closes.
 */
import { useRef } from 'react';
import { View } from 'react-native';
import Svg, { Circle, Rect, Text } from 'react-native-svg';
import { accountInfo } from '@/account/state/accountInfo';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { faceOf } from '@/bot/card/faces';
import { unknown } from '@/bot/card/figureTexts';
import { getOrderLastingTimeShortVersion } from '@/bot/card/lastingTime';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { Constants } from '@/platform/constants';
import { saveFile } from '@/platform/saveFile';
import { useValuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { kindNameOf } from '@/bot/card/kindName';
import { tradedBy } from '../../card/botName';

/**
 * Size in units of the drawing. The exported file has 960 × 1080 pixels, as both are multiplied by
 * `scale`.
 */
const [width, height] = [320, 360];
/** Phones take theirs by themselves; browsers would take one with serifs. */
const font = Constants.os === 'web' ? 'sans-serif' : undefined;
/** Sharp on every screen. */
const scale = 3;

/**
 * `atob` returns one character per byte, so the character codes are the bytes: "AQI=" becomes 1,
 * 2. It needs bare base64 and throws on a `data:` prefix.
 */
const bytesOf = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));

interface Props {
  bot: ExchangeOrder;
  /** What has just happened to it. */
  title?: string;
  onDone: () => void;
}

/** A picture for others: how a bot has done, without a word about its owner's money. */
export default function PictureSheet({ bot: opened, title, onDone }: Props) {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const picture = useRef<Svg>(null);
  // Prefers the live record, so the figures can change while the sheet is open. Falls back to the
  // record it was opened with.
  const bot = useValuedBot(opened.id) ?? opened;
  // A bot without a total shows the placeholder `unknown`, and without a tone it gets the accent
  // color.
  const { percent = unknown, tone } = faceOf(bot)?.total?.(bot) ?? {};
  const color = { rise: theme.increase, fall: theme.decrease, plain: theme.accent }[tone ?? 'plain'];
  const { referralCode } = accountInfo.read();
  const life = getOrderLastingTimeShortVersion({
    isRunning: bot.isRunning,
    startTime: bot.timestamp,
    endTime: bot.closeTimestamp,
    label: '',
  });
  // Does nothing until the picture is mounted. Closing waits for the callback, as the export needs
  // the mounted picture.
  const share = () =>
    picture.current?.toDataURL(
      (base64) => {
        // Not awaited: the sheet closes without waiting for the file.
        void saveFile('bot.png', bytesOf(base64));
        onDone();
      },
      { width: width * scale, height: height * scale },
    );
  return (
    <SheetFrame
      title={title ?? st('order_share_sheet_image_tips')}
      onClose={onDone}
      actions={[{ text: st('bot_share_picture'), onPress: share }]}
    >
      <View style={style.place}>
        <Svg ref={picture} width={width} height={height} viewBox={`0 0 ${width} ${height}`}>
          <Rect width={width} height={height} fill={theme.fill} />
          <Circle cx={width} cy={0} r={120} fill={color} opacity={0.12} />
          <Text fontFamily={font} x={24} y={52} fontSize={20} fontWeight="600" fill={theme.accent}>
            {tradedBy(bot)}
          </Text>
          <Text fontFamily={font} x={24} y={76} fontSize={14} fill={theme.secondary}>
            {`${st(kindNameOf(bot))} · ${life.trim()}`}
          </Text>
          <Text fontFamily={font} x={24} y={188} fontSize={14} fill={theme.secondary}>
            {st('copy_gain')}
          </Text>
          <Text fontFamily={font} x={24} y={236} fontSize={48} fontWeight="600" fill={color}>
            {percent}
          </Text>
          {referralCode && (
            <Text fontFamily={font} x={24} y={height - 24} fontSize={14} fill={theme.secondary}>
              {st('bot_share_code', { code: referralCode })}
            </Text>
          )}
        </Svg>
      </View>
    </SheetFrame>
  );
}

const styles = createStyles(() => ({ place: { alignSelf: 'center', borderRadius: 12, overflow: 'hidden' } }));
