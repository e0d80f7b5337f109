package app.vokari

import com.facebook.react.modules.network.NetworkingModule
import com.facebook.react.modules.network.OkHttpClientProvider
import java.io.IOException
import java.net.Socket
import java.net.SocketTimeoutException
import java.util.concurrent.TimeUnit
import okhttp3.OkHttpClient
import okhttp3.Protocol
import okhttp3.Request
import okhttp3.RequestBody
import okio.BufferedSink

/** Must run before the first HTTP client is created. Requests, pictures and the live channel all use these settings. */
fun sendOnce() {
  OkHttpClientProvider.setOkHttpClientFactory(::clientWithTimeouts)
  NetworkingModule.setCustomClientBuilder(::configureRequest)
}

/**
 * React Native's default client has no timeouts. With HTTP/2 all requests share one connection, so it kept using a dead
 * connection for 15 minutes. Without a connect timeout it never tried the second address of a host. It also cached answers
 * unencrypted.
 */
private fun clientWithTimeouts(): OkHttpClient =
  OkHttpClientProvider.createClientBuilder()
    .connectTimeout(8, TimeUnit.SECONDS)
    .readTimeout(2, TimeUnit.MINUTES) // on a slow connection a picture waits for the previous ones
    .build()

/**
 * Keeps OkHttp from repeating a POST when the connection breaks before the answer, which could publish or pay twice. OkHttp
 * never repeats a one-shot body, so every body is made one-shot.
 *
 * OkHttp also needs these repeats when the server has closed an idle connection, which it notices only after ten seconds.
 * So this code detects closed connections itself, before it sends anything, and tries the next one.
 */
private fun configureRequest(builder: OkHttpClient.Builder) {
  // React Native builds a client for each request. All of them share one dispatcher.
  var mayHaveArrived = false
  builder.build().dispatcher.maxRequestsPerHost = 20 // with the default of 5, slow uploads block all other requests
  builder.addInterceptor { original ->
    // OkHttp treats a connection as dead after this timeout, but not when the app cancels the request after 30 seconds. So
    // this one is shorter. A POST may take minutes, such as a payment, so it has no limit here.
    val readTimeout = if (original.request().method == "GET") 25 else 0
    val chain = original.withReadTimeout(readTimeout, TimeUnit.SECONDS)
    val request = chain.request().asOneShot()
    try {
      // OkHttp keeps up to 5 idle connections, and all may be closed. The last attempt then opens a new one.
      repeat(5) {
        try {
          return@addInterceptor chain.proceed(request)
        } catch (_: ClosedConnection) {}
      }
      chain.proceed(request)
    } catch (failure: IOException) {
      throw if (mayHaveArrived || request.body == null) failure else IOException(NOTHING_SENT, failure)
    }
  }
  builder.addNetworkInterceptor { chain ->
    val connection = chain.connection()
    // Discards unsent data when the connection closes. Otherwise it could still arrive after the app has searched for it.
    connection?.socket()?.setSoLinger(true, 0)
    // With HTTP/2 OkHttp notices a closed connection itself.
    if (chain.request().body != null && connection?.protocol() == Protocol.HTTP_1_1 && connection.socket().hasEnded()) {
      throw ClosedConnection()
    }
    mayHaveArrived = true
    chain.proceed(chain.request())
  }
}

/** No connection was made, so the server can't have the request. `src/core/api/request.ts` recognises this text. */
private const val NOTHING_SENT = "Nothing was sent"

private class ClosedConnection : IOException("The connection was closed")

private fun Request.asOneShot(): Request {
  val whole = body ?: return this
  val body = object : RequestBody() {
    override fun contentType() = whole.contentType()
    override fun contentLength() = whole.contentLength()
    override fun writeTo(sink: BufferedSink) = whole.writeTo(sink)
    override fun isOneShot() = true
  }
  return newBuilder().method(method, body).build()
}

/** Whether the server has closed the connection. Before a request there is nothing else to read. */
private fun Socket.hasEnded(): Boolean =
  try {
    val usual = soTimeout
    soTimeout = 1
    try {
      getInputStream().read()
      true
    } catch (_: SocketTimeoutException) {
      false
    } finally {
      soTimeout = usual
    }
  } catch (_: IOException) {
    true
  }
