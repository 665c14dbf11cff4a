import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotFace';
import { tell } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { Matter } from '../../pieces/Matter';
import { closeRow } from './closeRow';

export interface Closed {
  /** What comes back, as the user was told before the yes; nothing where that wasn't known. */
  returned?: string;
  rows: readonly Figure[];
  /** Shows others how the bot has done; nothing where there is nothing to show off. */
  onShare?: () => void;
}

const ClosedSheet = ({ returned, rows, onShare, onClose }: Closed & { onClose: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SheetFrame
      title={st('share_guide_close_order_title')}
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
      <Matter>
        {returned !== undefined && (
          <View>
            <Text style={style.returned}>{returned}</Text>
            <Text style={style.note}>{st('bot_close_returned')}</Text>
          </View>
        )}
        <ParamsList data={rows.map(closeRow)} />
      </Matter>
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
  note: { ...font.label, color: t.secondary },
}));
