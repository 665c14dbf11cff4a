import { useState } from 'react';
import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isOwnHost } from '@/component/link/qrLink';
import { PageHeader } from '@/component/view/PageHeader';
import { asciiHost } from '@/component/web/asciiHost';
import { WebViewPage } from '@/component/web/WebViewPage';
import { NotFoundPage } from '../page/NotFoundPage';

/** Addresses also arrive in links from outside: only web pages are opened, never scripts or files. */
const isWebAddress = (url: string | undefined): url is string =>
  url !== undefined && /^https?:/i.test(url) && URL.canParse(url);

/** A page of ours can lead to one of others: these are named by their host, or not at all where nobody knows it. */
const Page = ({ url, title }: { url: string; title?: string }) => {
  const style = useStyle(styles);
  const [address, setAddress] = useState(url);
  const st = useStr();
  const host = isWebAddress(address) ? new URL(address).host : undefined;
  const name = host === undefined ? st('web_page_unknown') : asciiHost(host);
  return (
    <View style={style.page}>
      <PageHeader title={(host !== undefined && isOwnHost(host) && title) || name} />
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
