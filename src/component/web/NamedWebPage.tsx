import { type ComponentProps, useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { readWebLink } from '@/component/link/webLink';
import { PageHeader } from '@/component/page/PageHeader';
import { isOwnHost } from '@/network/host/ownHost';
import { WebViewPage } from './WebViewPage';

type Props = Pick<ComponentProps<typeof WebViewPage>, 'url' | 'onMessageCallback'> & {
  /** The title for one of our own pages. */
  title?: string;
};

const isOwnPage = (address: string) => {
  const host = readWebLink(address)?.host;
  return host !== undefined && isOwnHost(host);
};

/**
 * A web page with a header, which shows `title` for our own pages, and the host for external ones. Only our own pages can send
 * messages to the app.
 */
export const NamedWebPage = ({ url, title, onMessageCallback }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const [address, setAddress] = useState(url);
  const host = readWebLink(address)?.host;
  const isFirstPageOwn = isOwnPage(url);
  const isCurrentPageOwn = isOwnPage(address);
  // In browsers, the address is unknown (empty) after navigation. If the first page is our own, so is the current one, as its links
  // to external sites are blocked.
  const showsTitle = isCurrentPageOwn || (!address && isFirstPageOwn);
  const header = showsTitle && title ? title : (host ?? st('web_page_unknown'));
  return (
    <View style={style.page}>
      <PageHeader title={header} />
      <WebViewPage
        url={url}
        isOwn={isFirstPageOwn}
        isIncognito={!isFirstPageOwn}
        onAddress={setAddress}
        onMessageCallback={isCurrentPageOwn ? onMessageCallback : undefined}
      />
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
