import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { Card } from '@/component/view/Card';

interface Props {
  coin: string;
  title: string;
  about?: string;
  /** Stands beside the title. */
  tag?: ReactNode;
  children: ReactNode;
}

/** What is told of one coin, under its icon and a title. */
export const DualCard = ({ coin, title, about, tag, children }: Props) => {
  const style = useStyle(styles);
  return (
    <Card isFramed>
      <View style={[style.head, about === undefined && style.low]}>
        <IconCoinMarket target={coin} size={32} />
        <View style={style.words}>
          <Text role="heading" style={style.title}>
            {title}
          </Text>
          {about !== undefined && <Text style={style.about}>{about}</Text>}
        </View>
        {tag}
      </View>
      {children}
    </Card>
  );
};

const styles = createStyles((t) => ({
  head: { flexDirection: 'row', gap: 12 },
  low: { alignItems: 'center' },
  words: { flex: 1, gap: 2 },
  title: { fontSize: 16, lineHeight: 20, fontWeight: '600', color: t.accent },
  about: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
