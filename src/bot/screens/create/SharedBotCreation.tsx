/*
 * Turns a share id into a page for creating the same bot. The shared order, once known, decides
 * between two results: the form, seeded with the order's settings, or a titled page around the
 * loader. The loader hands the bot's id and type to `PrivateSettings`.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { createFromSeed } from '@/bot/create/seed';
import { listingOf } from '@/bot/list/listings';
import { SharedBotLoader } from '@/bot/screens/share/SharedBotLoader';
import { hasVisibleSettings } from '@/bot/share/sharedBot';
import { useShareInfoById } from '@/bot/share/useShareInfoById';
import { PageHeader } from '@/component/page/PageHeader';
import { kindOfOrder } from './botKinds';
import { BotCreation } from './CreateBotPage';
import { PrivateSettings } from './readyMade/PrivateSettings';

/** Creates a bot with the settings of a shared one. */
export const SharedBotCreation = ({ shareId }: { shareId: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const order = useShareInfoById({ id: shareId }).shareInfo?.parseOrder;
  // Without an answer `order` is undefined, so the form is mounted only when its seed is complete.
  if (order && kindOfOrder(order) && hasVisibleSettings(order)) {
    // Undefined for order types without a listing; the form then still opens, with the id in
    // `copyFrom`.
    const copyType = listingOf(order.orderType)?.sharedAs;
    return (
      <BotCreation params={{ shareId, params: createFromSeed({ order, copyType, copyFrom: order.id }) }} />
    );
  }
  // Shown while loading, after an error, and for bots whose settings are hidden or have no form.
  return (
    <View style={style.page}>
      <PageHeader title={st('bot_create_title')} />
      <SharedBotLoader shareId={shareId}>
        {({ id, orderType: type }) => <PrivateSettings bot={{ id, type }} />}
      </SharedBotLoader>
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
