/** Downloads a file. */
export const saveFile = async (name: string, bytes: Uint8Array) => {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([new Uint8Array(bytes)]));
  link.download = name;
  link.click();
  // Releases the bytes, which the URL would otherwise keep in memory until the page closes.
  URL.revokeObjectURL(link.href);
};
