/** Returns a function that calls the back end as this user, like another phone. */
export async function apiAs(username: string, apiUrl: string) {
  const send = async (method: string, path: string, body: object | null, token = '') => {
    const isForm = body instanceof FormData;
    const content = isForm ? body : JSON.stringify(body);
    const response = await fetch(`${apiUrl}/${path}`, {
      method,
      headers: { authorization: `Bearer ${token}`, ...(!isForm && { 'content-type': 'application/json' }) },
      body: method === 'GET' ? undefined : content,
    });
    return response.json();
  };
  const { access_token } = await send('POST', 'dev/as', { username });
  return (method: string, path: string, body: object | null = null) => send(method, path, body, access_token);
}
