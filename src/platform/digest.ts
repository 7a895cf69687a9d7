/** 64 hexadecimal digits that stand for a text or file, and tell nothing of it. */
export async function digestOf(content: string | Blob): Promise<string> {
  const bytes = await new Blob([content]).arrayBuffer();
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return [...digest].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}
