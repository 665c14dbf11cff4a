import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { ForwardArrow } from '@/component/icon/arrows';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { Card } from '@/component/layout/Card';
import { type Figure, FigureGrid } from '@/component/row/FigureGrid';

interface Props {
  coin: string;
  /** The other coin that can come of it. */
  currency?: string;
  title: string;
  about?: string;
  /** Stands beside the title. */
  tag?: ReactNode;
  figures?: readonly Figure[];
  children?: ReactNode;
  /** What can be done at once, without its page. */
  action?: { text: string; isBusy?: boolean; onPress: () => void };
  /** Leads to all there is to tell of it. */
  onPress?: () => void;
}

/** One dual investment, or one bot that makes them, in a list; also what is told of one coin. */
export const DualCard = ({ coin, currency, title, about, tag, figures, children, ...ways }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { action, onPress } = ways;
  const head = (
    <>
      <DualProductCoinIcon base={coin} quote={currency} imageSize={32} />
      <View style={style.words}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        {about !== undefined && <Text style={style.about}>{about}</Text>}
      </View>
      {tag}
    </>
  );
  return (
    <Card isFramed>
      {onPress ? (
        <TouchableOpacity
          role="link"
          aria-label={about ? `${title}, ${about}` : title}
          onPress={onPress}
          style={style.head}
        >
          {head}
          <ForwardArrow size={16} color={secondary} />
        </TouchableOpacity>
      ) : (
        <View style={style.head}>{head}</View>
      )}
      {figures && <FigureGrid figures={figures} />}
      {children}
      {action && (
        <VButton
          text={action.text}
          loading={action.isBusy}
          onPress={action.onPress}
          style={style.action}
          textStyle={style.actionText}
        />
      )}
    </Card>
  );
};

const styles = createStyles((t) => ({
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  action: { minHeight: 40 },
  actionText: { fontSize: 14 },
  about: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
