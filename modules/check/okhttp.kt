package okhttp3

import java.net.InetAddress
import java.net.Socket
import java.util.concurrent.TimeUnit

class ConnectionPool(maxIdleConnections: Int, keepAliveDuration: Long, unit: TimeUnit) {
  fun evictAll() = Unit
}

class Dispatcher {
  var maxRequestsPerHost = 5
}

interface Dns {
  fun lookup(hostname: String): List<InetAddress>

  companion object {
    val SYSTEM = object : Dns {
      override fun lookup(hostname: String) = emptyList<InetAddress>()
    }
  }
}

enum class Protocol {
  HTTP_1_1
}

class HttpUrl(val fragment: String?)

class Request(val method: String, val url: HttpUrl)

class Response

class Connection {
  fun socket() = Socket()
}

interface Interceptor {
  fun intercept(chain: Chain): Response

  interface Chain {
    fun request(): Request
    fun connection(): Connection?
    fun proceed(request: Request): Response
  }
}

class OkHttpClient {
  class Builder {
    fun dispatcher(dispatcher: Dispatcher) = this
    fun connectionPool(pool: ConnectionPool) = this
    fun connectTimeout(timeout: Long, unit: TimeUnit) = this
    fun protocols(protocols: List<Protocol>) = this
    fun dns(dns: Dns) = this
    fun addInterceptor(interceptor: Interceptor) = this
    fun addNetworkInterceptor(interceptor: Interceptor) = this
    fun build() = OkHttpClient()
  }
}
