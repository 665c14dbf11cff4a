import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { findAddress } from '@/account/state/displayAccount';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { PageHeader } from '@/component/page/PageHeader';
import { HtmlFrameView } from '@/component/web/htmlFrameView';
import { Constants } from '@/platform/build/constants';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { requestChatToken } from './chatToken';
import { generateZendeskHtml } from './generateZendeskHtml';

/** Storage key for the id of the user who last used the chat on this phone. The id of guests is empty. */
const lastVisitorKey = 'support_visitor';

const createPage = (userId: string, jwtToken?: string) => {
  const { nickname = '', accounts } = accountInfo.read();
  return generateZendeskHtml({
    zenDeskKey: Constants.supportChatKey,
    userName: nickname,
    userEmail: findAddress(accounts, 'email'),
    userPhone: findAddress(accounts, 'phone_number'),
    jwtToken,
    // Ends the previous user's conversation.
    isNew: keyValueStore.get(lastVisitorKey) !== userId,
  });
};

/** Milliseconds until a chat that doesn't load counts as failed. */
const waitLimit = 20_000;

/** One conversation. Its page is created once, as reloading it would start a new conversation. */
const Chat = ({ userId }: { userId: string }) => {
  const st = useStr();
  const [html, setHtml] = useState<string>();
  const [isReady, setReady] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  useEffect(() => {
    // The retry button resets `hasFailed`, which runs this effect again and creates a new page.
    if (hasFailed) return undefined;
    // Never fails: without a token, the chat doesn't identify the user.
    const subscription = requestChatToken().subscribe((token) => setHtml(createPage(userId, token)));
    return () => subscription.unsubscribe();
  }, [hasFailed, userId]);
  const isLoading = !hasFailed && !isReady;
  useEffect(() => {
    if (!isLoading) return undefined;
    const timer = setTimeout(() => setFailed(true), waitLimit);
    return () => clearTimeout(timer);
  }, [isLoading]);
  if (hasFailed)
    return (
      <InlineRetry
        onRetry={() => {
          setHtml(undefined);
          setFailed(false);
        }}
        style={{ paddingTop: 72 }}
      />
    );
  return (
    <View style={{ flex: 1 }}>
      {isLoading && <FullScreenLoading style={StyleSheet.absoluteFill} />}
      {html !== undefined && (
        <HtmlFrameView
          title={st('support_chat')}
          html={html}
          // The page posts these messages: see `chatTemplates`.
          onMessage={(text) => {
            if (text === 'failed') setFailed(true);
            if (text !== 'ready') return;
            keyValueStore.set(lastVisitorKey, userId);
            setReady(true);
          }}
        />
      )}
    </View>
  );
};

export default function SupportChatPage() {
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  return (
    <View style={[style.page, { paddingBottom: bottom }]}>
      <PageHeader title={useStr()('support_chat')} />
      {isInitialized ? <Chat key={userId} userId={userId ?? ''} /> : <FullScreenLoading />}
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
