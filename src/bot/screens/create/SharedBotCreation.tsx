import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { beginAs } from '@/bot/create/seed';
import { listingOf } from '@/bot/list/listings';
import { OfSharedBot } from '@/bot/screens/share/OfSharedBot';
import { tellsSettings } from '@/bot/share/sharedBot';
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
  if (order && kindOfOrder(order) && tellsSettings(order)) {
    const copyType = listingOf(order.orderType)?.sharedAs;
    return <BotCreation params={{ shareId, params: beginAs({ order, copyType, copyFrom: order.id }) }} />;
  }
  return (
    <View style={style.page}>
      <PageHeader title={st('bot_create_title')} />
      <OfSharedBot shareId={shareId}>
        {({ id, orderType: type }) => <PrivateSettings bot={{ id, type }} />}
      </OfSharedBot>
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
