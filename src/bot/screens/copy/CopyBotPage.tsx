/*
 * Resolves the bot named by the route parameters, loads it and picks one of two forms. Dual
 * investment bots get `CopyDualBot`, which needs no `FormScope` here; others get `CopyForm` inside
 * one.
 */
import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { toBotReference } from '@/bot/published/publishedBot';
import { PublishedBotLoader } from '@/bot/screens/published/PublishedBotLoader';
import { FormScope } from '@/component/form/FormScope';
import { PageHeader } from '@/component/page/PageHeader';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { CopyDualBot } from './CopyDualBot';
import { CopyForm } from './CopyForm';

/** Form to copy a published bot. */
export default function CopyBotPage() {
  const st = useStr();
  const style = useStyle(styles);
  const bot = toBotReference(useParams('CopyBotPage'));
  // The loader's `key` remounts it with the form below when the page gets another bot, so nothing
  // typed for the previous one carries over.
  return (
    <View style={style.page}>
      <PageHeader title={st('copy_button')} />
      <PublishedBotLoader key={bot?.id} bot={bot}>
        {(publishedBot) => {
          // Doubles as the test for the kind of bot: without a record, the general form is used.
          const record = toDualBot(publishedBot.order);
          return record ? (
            <CopyDualBot bot={publishedBot} record={record} />
          ) : (
            <FormScope>
              <CopyForm bot={publishedBot} />
            </FormScope>
          );
        }}
      </PublishedBotLoader>
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
