import { type ComponentProps, useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { readWebLink } from '@/component/link/webLink';
import { PageHeader } from '@/component/page/PageHeader';
import { isOwnHost } from '@/network/host/ownHost';
import { WebViewPage } from './WebViewPage';

type Props = Pick<ComponentProps<typeof WebViewPage>, 'url' | 'onMessageCallback'> & {
  /** Of a page of ours. */
  title?: string;
};

const isOursAt = (address: string) => {
  const host = readWebLink(address)?.host;
  return host !== undefined && isOwnHost(host);
};

/**
 * A web page under a header. A page of ours can lead to one of others: these are named by their host, and ask the app for
 * nothing. A browser doesn't tell to which page: then the title says what the user has begun on ours.
 */
export const NamedWebPage = ({ url, title, onMessageCallback }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const [address, setAddress] = useState(url);
  const host = readWebLink(address)?.host;
  const isOurs = isOursAt(address);
  const isNamed = isOurs || (!address && isOursAt(url));
  return (
    <View style={style.page}>
      <PageHeader title={(isNamed && title) || (host ?? st('web_page_unknown'))} />
      <WebViewPage
        url={url}
        isOwn={isOursAt(url)}
        isForgotten={!isOursAt(url)}
        onAddress={setAddress}
        onMessageCallback={isOurs ? onMessageCallback : undefined}
      />
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
