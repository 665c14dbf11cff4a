import { useState } from 'react';
import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isOwnHost } from '@/component/link/qrLink';
import { PageHeader } from '@/component/view/PageHeader';
import { asciiHost } from '@/component/web/asciiHost';
import { WebViewPage } from '@/component/web/WebViewPage';
import { NotFoundPage } from '../page/NotFoundPage';

/** Addresses also arrive in links from outside: only web pages are opened, never scripts or files. */
const isWebAddress = (url: string | undefined): url is string =>
  url !== undefined && /^https?:/i.test(url) && URL.canParse(url);

/** A page of ours can lead to one of others: these are always named by their host. */
const Page = ({ url, title }: { url: string; title?: string }) => {
  const style = useStyle(styles);
  const [address, setAddress] = useState(url);
  const { host } = new URL(isWebAddress(address) ? address : url);
  return (
    <View style={style.page}>
      <PageHeader title={(isOwnHost(host) && title) || asciiHost(host)} />
      <WebViewPage url={url} onAddress={setAddress} />
    </View>
  );
};

/** A web page shown inside the app. */
export default function WebPage() {
  const { url, title } = useParams('webview') ?? {};
  return isWebAddress(url) ? <Page key={url} url={url} title={title} /> : <NotFoundPage />;
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
