/** Address of Telegram's sign-in page, and the one to which it redirects. Undefined if the settings are missing. */
export const telegramAddress = () => {
  const page = process.env.EXPO_PUBLIC_TELEGRAM_AUTH_URL;
  const bot = process.env.EXPO_PUBLIC_TELEGRAM_BOT_ID;
  const host = process.env.EXPO_PUBLIC_SHORT_LINK_HOST;
  if (!page || !bot || !host) return undefined;
  const redirectUrl = `${host}/sl/download?page=telegram`;
  const query = new URLSearchParams({
    bot_id: bot,
    origin: new URL(host).origin,
    request_access: 'write',
    return_to: redirectUrl,
  });
  return { url: `${page}?${query.toString()}`, redirectUrl };
};
