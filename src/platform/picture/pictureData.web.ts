/** Returns a rendered picture as Base64. In browsers, it is a data URL with the Base64 after the comma. */
export const pictureData = async (dataUrl: string): Promise<string> =>
  dataUrl.slice(dataUrl.indexOf(',') + 1);
