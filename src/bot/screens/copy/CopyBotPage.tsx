import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { namedBy } from '@/bot/published/publishedBot';
import { OfPublishedBot } from '@/bot/screens/published/OfPublishedBot';
import { PageHeader } from '@/component/page/PageHeader';
import { dualBotIn } from '@/earn/dual/bot/dualBotIn';
import { CopyDualBot } from './CopyDualBot';
import { CopyForm } from './CopyForm';

/** Form to copy a published bot. */
export default function CopyBotPage() {
  const st = useStr();
  const style = useStyle(styles);
  const bot = namedBy(useParams('CopyBotPage'));
  return (
    <View style={style.page}>
      <PageHeader title={st('copy_button')} />
      <OfPublishedBot key={bot?.id} bot={bot}>
        {(copied) => {
          const record = dualBotIn(copied.order);
          return record ? <CopyDualBot bot={copied} record={record} /> : <CopyForm bot={copied} />;
        }}
      </OfPublishedBot>
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
